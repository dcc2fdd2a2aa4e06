import { container, fill, full, on, par, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { type Look, pictureOfIcon, whileWaiting, withAnticipatorLayers } from '../../machine/look/parts.ts';
import { dimming, resourcePath, stackedIcons } from './canopy.ts';

const tints = ['#ff6a5a', '#ffb84a', '#6ae8ff'];
const waitingReel = (frame: number, tint: string) =>
  container(
    { id: `highLight_anticipator_${frame}`, size: full, alpha: 0, states: whileWaiting },
    sprite('fx/halo', { size: ['150%', '120%'], tint, alpha: 0.5, blend: 'add' }),
    glowingFrame(tint, { margin: -4 }),
  );

export const look: Look = (theme, machine) => ({
  around: {
    inside: {
      ...withAnticipatorLayers,
      lights: container(
        { id: 'anticipators' },
        fill('#04202c', { id: dimming, size: full, alpha: 0, states: { show: to({ alpha: 0.5 }), default: to({ alpha: 0 }) } }),
      ),
    },
    onField: () => container({ id: 'win_frame_holder_0', size: full }),
  },
  scenes: {
    'slot/anticipators/reel.object': container({ size: full }, waitingReel(0, '#ffe46a'), waitingReel(1, '#7affa0')),
    // Vines wind round the stack, and its animal looks out at the top.
    ...Object.fromEntries(
      stackedIcons.map((icon, i) => [
        resourcePath(String(icon)),
        container(
          {
            states: {
              show: [
                sound('win-3'),
                par(
                  to({ scale: [1.12, 1], alpha: [0, 1] }, 380, 'spring'),
                  on('badge', to({ scale: [0, 1] }, 520, 'spring')),
                  flare(800),
                  burst(260, 800),
                ),
                wait(500),
              ],
            },
          },
          glowingFrame(tints[i], { margin: -5 }),
          sprite(`${theme}/leaves`, { at: 'top left', x: -26, y: -26, size: [92, 92] }),
          sprite(`${theme}/leaves`, { at: 'bottom right', x: 26, y: 26, size: [92, 92], angle: 180 }),
          container(
            { id: 'badge', at: 'top', y: -30, size: [78, 78] },
            sprite('ui/burst-red', { size: full }),
            sprite(`symbols/${pictureOfIcon(machine, icon)}`, { size: [58, 58] }),
          ),
          flash(tints[i]),
          sparks,
        ),
      ]),
    ),
  },
});
