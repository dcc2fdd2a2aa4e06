import { clip, container, forever, full, on, par, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { columnsOf, type Look } from '../../machine/look/parts.ts';

const sectors = 8;

/** Doors before the reels, coins that nudge from above, the wheel that opens the coin grab, and a light on the last free cell. */
export const look: Look = (theme, machine) => ({
  around: {
    reels: [
      clip(
        {
          id: 'doors',
          states: {
            closed: on('leaves', to({ visible: true, y: 0 })),
            open: [on('leaves', to({ y: -420 }, 420, 'in')), on('leaves', to({ visible: false }))],
          },
        },
        container(
          { id: 'leaves', hidden: true },
          columnsOf(machine, (_, place) =>
            container(
              place,
              sprite(`${theme}/panel`, { size: full }),
              halo(200, '#ffe46a', { alpha: 0.5 }),
              sprite('ui/star', { size: [96, 96] }),
            ),
          ),
        ),
      ),
      container(
        { at: 'top', y: -62, size: ['100%', 80] },
        columnsOf(machine, (reel, place) =>
          container(
            {
              id: `coin_for_reel_${reel}`,
              ...place,
              hidden: true,
              states: {
                hidden: to({ visible: false }),
                nudge: [
                  to({ visible: true }),
                  to({ y: [-30, 0], alpha: [0, 1] }, 260, 'spring'),
                  to({ y: 14 }, 120),
                  to({ y: 0 }, 160, 'spring'),
                ],
              },
            },
            halo(110, '#ffe46a', { alpha: 0.6 }),
            sprite('symbols/coin', { size: [70, 70] }),
          ),
        ),
      ),
      sprite('ui/win-cell', {
        id: 'grand_jp_anticipator',
        size: [150, 138],
        hidden: true,
        states: {
          default: to({ visible: false }),
          show: [to({ visible: true }), forever(to({ scale: 1.08 }, 300), to({ scale: 1 }, 300))],
        },
      }),
      container(
        {
          id: 'wheel',
          hidden: true,
          states: {
            start: [to({ visible: true }), par(to({ alpha: [0, 1] }, 160), to({ scale: [0.5, 1] }, 320, 'spring'))],
            ...Object.fromEntries(
              Array.from({ length: sectors }, (_, sector) => [
                `sector_${sector}`,
                [
                  on('disc', to({ angle: [0, 1440 + (360 / sectors) * sector] }, 2600)),
                  wait(500),
                  to({ alpha: 0 }, 200, 'in'),
                  to({ visible: false }),
                ],
              ]),
            ),
          },
        },
        rays(760, '#ffe46a', { alpha: 0.5 }),
        sprite('ui/wheel', { id: 'disc', size: [380, 380] }),
      ),
    ],
  },
});
