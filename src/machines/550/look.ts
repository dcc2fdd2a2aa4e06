import { container, full, looks, on, par, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { beforeTries } from '../../machine/kit/coin-grab.look.ts';
import { emblem } from '../../machine/kit/jackpots.look.ts';
import { tiersOf } from '../../machine/kit/jackpots.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { type Look, rowsOf } from '../../machine/look/parts.ts';
import { canoe, counterStates, explosions } from './respins.ts';
import { rowNode, rowOf } from './row-jackpots.ts';

const explosion = (id: string, i: number): SourceNode =>
  container(
    {
      id,
      at: i ? 'right' : 'left',
      size: [60, 60],
      states: { show: [sound('coin', 0.7), par(flare(420), burst(90))] },
    },
    flash('#b8ff8a'),
    sparks,
  );

export const look: Look = (theme, machine) => {
  const tiers = Object.keys(tiersOf(machine));
  const tierIn = (row: number) => Object.entries(rowOf).find(([, each]) => each === row)?.[0] ?? 'grand';
  const row = (line: number): SourceNode =>
    container(
      {
        id: rowNode(line),
        hidden: true,
        states: {
          default: to({ visible: false }),
          static: [to({ visible: true, alpha: 1 }), on('flash', to({ alpha: 0 }))],
          won: [
            to({ visible: true }),
            sound('win-3'),
            par(to({ scaleX: [0.2, 1], alpha: [0, 1] }, 420, 'spring'), flare(900), burst(320, 800)),
            wait(300),
          ],
        },
      },
      glowingFrame('#ffe46a', { margin: -2 }),
      emblem(tierIn(line), tiers, { at: 'top left', x: -26, y: -36, scale: 0.58, upright: { x: -14 } }),
      flash(),
      sparks,
    );
  return {
    around: {
      onField: (field) => field === 1 && rowsOf(machine, { size: full }, row, field),
      inside: {
        tally: [
          explosions.map(explosion),
          looks({ id: counterStates, size: full }, { spins: beforeTries('machine_wheel_spins'), spin: beforeTries('machine_spin') }),
        ],
      },
    },
    scenes: {
      // A canoe crosses the water before the island.
      [canoe]: container(
        {},
        container(
          {
            id: 'timer',
            states: {
              soundDuration: par(
                on('waves', to({ alpha: [0, 1] }, 260)),
                on('behind', to({ x: [-60, 60] }, 2000, 'linear')),
                on('before', to({ x: [80, -80] }, 2000, 'linear')),
                on(
                  'boat',
                  par(
                    to({ x: [-760, 760] }, 2000, 'linear'),
                    [0, 1, 2, 3].map(() => [to({ angle: 5 }, 250), to({ angle: -5 }, 250)]),
                  ),
                ),
                on('words', to({ scale: [0.3, 1], alpha: [0, 1] }, 420, 'spring'), wait(1200), to({ alpha: 0 }, 300)),
              ),
            },
          },
          container(
            { id: 'waves', alpha: 0, upright: { y: -110 } },
            sprite(`${theme}/waves`, { id: 'behind', y: 270, size: [1800, 380], brightness: 0.8 }),
            sprite(`${theme}/canoe`, { id: 'boat', y: 90, size: [300, 300] }),
            sprite(`${theme}/waves`, { id: 'before', y: 310, size: [1800, 340] }),
          ),
          text('machine_all_aboard', 'shout', { id: 'words', y: -120, size: [760, 130], fontSize: 104, alpha: 0 }),
        ),
      ),
    },
  };
};
