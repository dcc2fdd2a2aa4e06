import { glint, halo } from './light.ts';
import { at } from './svg.ts';
import { gems } from './symbols/gems.ts';
import { chest } from './treasure.ts';

type Stone = readonly [x: number, y: number, size: number];
const front: Stone[] = [[58, 150, 72], [198, 150, 72], [104, 162, 70], [154, 164, 70]]; // prettier-ignore
const pile: Stone[] = [[128, 72, 96], [84, 112, 86], [172, 112, 86], [128, 126, 92], ...front];
const inChest: Stone[] = [[96, 62, 54], [160, 62, 54], [128, 52, 64]]; // prettier-ignore
const kinds = [gems.sapphire, gems.sapphire, gems.ruby, gems.sapphire, gems.emerald];
const stones = (all: readonly Stone[], isMixed = false) =>
  all.map(([x, y, size], i) => at(x - size / 2, y - size / 2, size / 256, kinds[isMixed ? i % kinds.length : 0]!())).join('');

/** Six heaps of gems, each worth more than the last, on a field of 256 × 200. */
export const gemHeaps = [
  () => stones([[128, 106, 168]]),
  () => stones([[80, 104, 128], [176, 104, 128], [128, 136, 112]]), // prettier-ignore
  () => stones(pile.slice(0, 4)),
  () => stones(pile),
  () => at(38, -4, 0.7, chest(true)) + stones([...inChest, ...front.slice(0, 2)]),
  () => at(38, -4, 0.7, chest(true)) + stones([...inChest, [30, 124, 60], [226, 124, 60], ...front], true),
].map((heap) => () => halo(128, 110, 128, '#a8f0ff', 0.55, 92) + heap() + glint(176, 70, 16));
