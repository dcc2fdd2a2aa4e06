import { container, forever, full, on, par, sound, sprite, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { jackpotScene } from '../../machine/kit/jackpots.look.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { tiers } from './machine.ts';

const glow = '#d8ff5a';
const flights = [
  { from: [-44, 20], over: [30, -52], ms: 1700 },
  { from: [46, -8], over: [-36, 40], ms: 2100 },
  { from: [-8, -50], over: [52, 34], ms: 2600 },
] as const;

const firefly = ({ from, over, ms }: (typeof flights)[number]) =>
  halo(26, '#f6ff9a', {
    x: from[0],
    y: from[1],
    blend: 'add',
    states: { fly: forever(to({ x: over[0], y: over[1] }, ms), to({ x: from[0], y: from[1] }, ms)) },
    state: 'fly',
  });

const crocodile = (theme: string, side: 'left' | 'right') => {
  const way = side === 'left' ? 1 : -1;
  return sprite(`symbols/${theme}-1`, {
    x: way * -470,
    y: -20,
    size: [210, 210],
    upright: { x: way * -210, y: 420 },
    states: { snap: forever(to({ angle: way * -9 }, 380), to({ angle: way * 5 }, 160), to({ angle: 0 }, 300, 'spring')) },
    state: 'snap',
  });
};

export const look: Look = (theme) => ({
  scenes: {
    'slot/popups/heldIcon/scene.object': container(
      {
        states: {
          static: on('flash', to({ alpha: 0 })),
          show: [sound('scatter-2'), par(to({ scale: [1.4, 1], alpha: [0, 1] }, 320, 'spring'), flare(600), burst(120))],
        },
      },
      glowingFrame(glow),
      container({ size: full }, flights.map(firefly)),
      flash(glow),
      sparks,
    ),
    'slot/popups/jackpotWin/grand.object': jackpotScene(
      'grand',
      Object.keys(tiers),
      ['grand'],
      crocodile(theme, 'left'),
      crocodile(theme, 'right'),
    ),
  },
});
