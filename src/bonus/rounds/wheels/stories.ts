/*
 * Gathers held states of the four rounds as named stories, each with the node expected in view, so
 * that a phase can be opened without playing up to it.
 */
import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../../games/held.stand-in.ts';

/**
 * Shared by the three wheels; the stops 7, 3 and 5 below must be among these indexes.
 */
const active = [0, 2, 3, 5, 7];
const podium = {
  active: { BRONZE: active, GOLDEN: active, SILVER: active },
  result: { BRONZE: 7, GOLDEN: 3, SILVER: 5 },
  hasTurned: false,
};
/**
 * Pairs of box and value. Picking 1, 2 and 4 finds one extra pick and leaves 2, so bottles show;
 * picking 1, 2, 0 and 5 finds none and leaves 0, so the wheel does.
 */
const bottles = [[0, 1], [2, 3], [1, 1], [2, 5], [3, 1], [0, 1], [2, 2], [1, 1], [0, 1], [2, 3], [3, 1], [1, 1]] as const; // prettier-ignore
const hidden = [0, 1, 2, 3, 0, 1, 2, 3];

export default stories(
  {},
  {
    'three wheels': { ...playsHeld('PodiumWheels', podium), sees: 'golden_disc' },
    'a ship, its bottles': { ...playsHeld('CaptainsWheel', { bottles, picked: [1, 2, 4] }), sees: 'item_0' },
    'a ship, its wheel': { ...playsHeld('CaptainsWheel', { bottles, picked: [1, 2, 0, 5] }), sees: 'btn_wheel' },
    "a vault's door": { ...playsHeld('VaultWheel', { isOpen: false, stopsAt: -1 }), sees: 'btn_spin' },
    'tigers, their wheel': { ...playsHeld('TigerTrails', { hidden, turned: [1], tiger: -1, runs: [] }), sees: 'btn_spin' },
    'tigers on their trails': {
      ...playsHeld('TigerTrails', {
        hidden,
        turned: [1, 3, 5],
        tiger: 1,
        runs: [
          { lit: [3, 1], line: 1 },
          { lit: [2, 7], line: 7 },
        ],
      }),
      sees: 'btn_run',
    },
  },
);
