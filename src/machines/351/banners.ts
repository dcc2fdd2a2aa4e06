import { leadsToGame, type Spin } from '../../machine/answer.ts';
import { countOf, offeredIn, timesOf } from '../../machine/kit/offered.ts';
import { pickBonus, pickFrom } from '../../machine/kit/pick-bonus.ts';
import { feature } from '../../machine/machine.ts';
import { play, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

export const name = 'banners';
export const scene = 'slot/bonus/banners.object';
/** What the four banners promise: few spins that pay a lot, or many that don't. */
export const options = [
  { spins: 18, multiplier: 1 },
  { spins: 9, multiplier: 2 },
  { spins: 6, multiplier: 3 },
  { spins: 3, multiplier: 6 },
] as const;

const places = [...options.keys()];
export const [banner, choose] = [(option: number) => `banner_${option}`, (option: number) => `btn_${option}`];
export const [spinsOn, multiplierOn] = [(option: number) => `spins_${option}`, (option: number) => `multiplier_${option}`];
const node = (id: string) => `${scene}.${id}`;
const write = (spin: Spin): Step<Slot> => {
  const offered = offeredIn(spin);
  return places.map((option) => [
    setText(node(spinsOn(option)), countOf(offered[option])),
    setText(node(multiplierOn(option)), timesOf(offered[option]) || '×1'),
  ]);
};

/** The player looks at what they have chosen. */
const lookMs = 3000;

export const showResult = (chosen: number): Step<Slot> => [
  ({ spin }) => spin.freeSpins.won > 0 && setText(node(spinsOn(chosen)), spin.freeSpins.won),
  play(node(banner(chosen)), 'win'),
  par(...places.filter((other) => other !== chosen).flatMap((other) => [banner(other), choose(other)].map((id) => play(node(id), 'dim')))),
  wait(lookMs),
];

const { bonus: _, ...pick } = pickBonus({
  name,
  scene,
  open: true,
  asPrize: true,
  prizes: options.map(({ spins }, mode) => ({ freeSpins: spins, mode })),
});

/** Helicopters pull four banners over the town, and the player takes one. */
export const banners = {
  ...pick,
  ...feature({
    when: leadsToGame(name),
    play: { bonus: (spin) => pickFrom(scene, places.map(choose).map(node), { meanwhile: write(spin), reveal: showResult }) },
  }),
};
