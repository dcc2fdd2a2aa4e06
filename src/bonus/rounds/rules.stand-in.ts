/** The rules of all rounds that machines may play within their own spins. */

import type { BonusRules } from '../games.stand-in.ts';
import { cave, pond } from './chains/stand-in.ts';
import { fete, station, tower } from './fair/stand-in.ts';
import { dive, genie, pen } from './offers/stand-in.ts';
import { bank, haunted, hotel, kitchen, meadow } from './picks/stand-in.ts';
import { battle, circus } from './shows/stand-in.ts';
import { jungle, podium, ship, vault } from './wheels/stand-in.ts';

/**
 * The games differ in type, so the list can only hold them as any. The test of rounds in machines
 * pairs entries with machines by their index, so a new entry moves those after it to the other
 * machine.
 */
export const roundRules: readonly BonusRules<any>[] = [
  bank,
  battle,
  cave,
  circus,
  dive,
  fete,
  genie,
  haunted,
  hotel,
  jungle,
  kitchen,
  meadow,
  pen,
  podium,
  pond,
  ship,
  station,
  tower,
  vault,
];
