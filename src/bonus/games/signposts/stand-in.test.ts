import { expect, test } from 'vitest';
import { newPlayer } from '../../../stand-in/player.ts';
import { heldBonusGames } from '../../games.stand-in.ts';
import { hikeOf, hikeOn, prizeAt } from '../../progress-map/pinecrest.rules.stand-in.ts';
import { tableOf } from './stand-in.ts';

test.each([
  { map: 'PINECREST', machine: 493 },
  { map: 'PINECREST_WITH_GLIMQUEST', machine: 11493 },
])('the coin grab of $map brings what stands on the table of its own hike', ({ map, machine }) => {
  const player = newPlayer();
  Object.assign(hikeOf(player, map), { position: 11, turns: 1, bet: 2000, machine });
  hikeOn(player, map);
  expect(heldBonusGames(player)).toMatchObject([{ machine, bet: 2000 }]);
  expect(tableOf(player, machine)).toBe(prizeAt(12) * 2000);
});
