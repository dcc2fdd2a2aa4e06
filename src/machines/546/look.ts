import { type Child, container, full, on, par, repeat, type SourceNode, sprite, type States, to } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look } from '../../machine/look/parts.ts';

const gone = [to({ alpha: 0, scale: 0.7 }, 160), to({ visible: false })];
const there = [to({ visible: true }), to({ alpha: [0, 1], scale: [0.4, 1] }, 260, 'spring')];

const member = (id: string, states: States, ...children: Child[]): SourceNode =>
  container(
    { id, ...likeSymbol, hidden: true, states: { default: gone, ...states } },
    sprite('ui/panel-purple', { size: full }),
    ...children,
  );

export const look: Look = (theme) => ({
  around: {
    reels: container(
      { id: 'holder_feature' },
      container({ id: 'ghost_icons_holder' }),
      member(
        'hunter',
        // He leans towards the row of the ghost.
        Object.fromEntries(
          [0, 1, 2].map((row) => [
            `hunter_show_${row}`,
            [there, on('lamp', to({ angle: -20 * row }, 160)), on('beam', to({ alpha: 1 }, 120))],
          ]),
        ),
        halo(150, '#ffe46a', { id: 'beam', x: -40, alpha: 0 }),
        sprite(`${theme}/hunter`, { size: [112, 112], x: 8 }),
        sprite(`${theme}/lamp`, { id: 'lamp', size: [60, 60], x: -44, y: 26 }),
      ),
      member(
        'portal',
        {
          shoots_portal: [there, par(flare(500), burst(110), on('swirl', to({ angle: [0, 220], scale: [0.2, 1] }, 500)))],
          idle_portal_repeat: repeat(2, on('swirl', to({ scale: 1.12 }, 130), to({ scale: 1 }, 130))),
        },
        container(
          { id: 'swirl' },
          rays(170, '#8affdc', { turnMs: 1400 }),
          halo(150, '#b078ff', { alpha: 1 }),
          sprite(`${theme}/swirl`, { size: [110, 110] }),
        ),
        flash('#8affdc'),
        sparks,
      ),
      member(
        'girl',
        {
          shoots_girl: [
            there,
            repeat(
              2,
              par(on('net', to({ angle: -26 }, 110)), on('child', to({ y: -6 }, 110))),
              par(on('net', to({ angle: 0 }, 110)), on('child', to({ y: 0 }, 110))),
            ),
          ],
        },
        sprite(`${theme}/girl`, { id: 'child', size: [112, 112], x: 8 }),
        sprite(`${theme}/net`, { id: 'net', size: [66, 66], x: -42, y: 20 }),
      ),
    ),
  },
});
