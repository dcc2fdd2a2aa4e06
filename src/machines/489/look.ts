import { container, forever, par, repeat, sound, sprite, to } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { jackpotScene } from '../../machine/kit/jackpots.look.ts';
import { tiersOf } from '../../machine/kit/jackpots.ts';
import type { Look } from '../../machine/look/parts.ts';

/** The lion stands before the sun and roars at whoever has won. */
const lion = (theme: string) =>
  container(
    { x: -490, y: 10, upright: { x: 0, y: 460 } },
    rays(360, '#ffe46a'),
    halo(280, '#ffd83a'),
    sprite(`symbols/${theme}-1`, {
      size: [220, 220],
      states: {
        roar: [
          par(sound(`${theme}/roar`), repeat(9, to({ scale: 1.14, angle: -4 }, 70), to({ scale: 1.08, angle: 4 }, 70))),
          forever(to({ scale: 1.05, angle: 0 }, 700), to({ scale: 1 }, 700)),
        ],
      },
      state: 'roar',
    }),
  );

export const look: Look = (theme, machine) => {
  const tiers = Object.keys(tiersOf(machine));
  return {
    scenes: Object.fromEntries(
      tiers.map((tier) => [`slot/popups/jackpotWin/${tier}.object`, jackpotScene(tier, tiers, [tier], lion(theme))]),
    ),
  };
};
