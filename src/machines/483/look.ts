import { container, on, par, sprite, to, wait } from '../../engine/scenes/source.ts';
import { jackpotScene } from '../../machine/kit/jackpots.look.ts';
import { usualTiers } from '../../machine/kit/jackpots.ts';
import type { Look } from '../../machine/look/parts.ts';

/** Where the bear steps, from the lower left to the upper right. */
const steps = [
  { x: -470, y: 250, angle: 34 },
  { x: -420, y: 90, angle: 12 },
  { x: -440, y: -90, angle: 20 },
  { x: 430, y: 230, angle: -30 },
  { x: 450, y: 60, angle: -8 },
  { x: 410, y: -110, angle: -18 },
];

const walk = (theme: string, tier: string) =>
  container(
    {
      states: {
        walk: par(...steps.map((_, i) => [wait(170 * i), on(`step_${i}`, to({ alpha: [0, 1], scale: [1.7, 1] }, 260, 'in'))])),
      },
      state: 'walk',
    },
    steps.map(({ x, y, angle }, i) =>
      sprite(`symbols/${theme}-paw-${tier}`, {
        id: `step_${i}`,
        x,
        y,
        angle,
        size: [132, 132],
        alpha: 0,
        upright: { x: i % 2 ? 62 : -62, y: 590 - 46 * i, size: [96, 96] }, // up the middle, between the heaps
      }),
    ),
  );

export const look: Look = (theme) => {
  const tiers = Object.keys(usualTiers);
  return {
    scenes: Object.fromEntries(
      tiers.map((tier) => [`slot/popups/jackpotWin/${tier}.object`, jackpotScene(tier, tiers, [tier], walk(theme, tier))]),
    ),
  };
};
