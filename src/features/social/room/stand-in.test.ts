import { expect, test } from 'vitest';
import { gridRules } from '../../../bonus/team/grid/rules.stand-in.ts';
import { teamGame } from '../../../bonus/team/rules.stand-in.ts';
import { TimePassed } from '../../../stand-in/events.ts';
import { listMachines } from '../../../stand-in/machines.ts';
import { hearingOf, RoomEntered, RoomLeft } from '../../../stand-in/rooms.ts';
import { GameServer } from '../../../stand-in/testkit.ts';
import { getCellContent, seats } from './model/floor.ts';
import { RoomJoined, Said, SOCIAL_LIFT, TeamWin } from './model/messages.ts';
import { holderOf } from './model/room.ts';
import { beginTeamGame, socialRooms } from './stand-in.ts';

teamGame('TeamGrid', gridRules);

test('whoever leaves in the middle of a team game still gets their part, though only residents are left to finish it', () => {
  const server = new GameServer();
  const matching = { feature: SOCIAL_LIFT, machineId: 0, notOnFloor: '' };
  server.raise(RoomEntered, { matching });
  server.change((player) => {
    const { state } = socialRooms.of(player)!;
    // The team is made of those who sit, so the player has to take a free seat before the game
    // begins.
    const free = seats.map((cell) => ({ type: 'SlotMachine', id: getCellContent(cell).id })).find((seat) => !holderOf(state, seat));
    hearingOf(Said.changePosition)!(player, { userId: player.id, position: free });
    beginTeamGame(player, 'TeamGrid');
  });
  server.raise(RoomLeft, { matching });
  // Measured after leaving, so the later difference is the game's payout alone.
  const before = server.change(({ coins }) => coins);
  // Each skip of 7000 ms exceeds the 2000 ms a room rests between ticks, so no raise is ignored.
  for (let step = 0; step < 8; step++) {
    server.skip(7000);
    server.raise(TimePassed, undefined);
  }
  const told = server.pushes.filter(({ type }) => type === TeamWin.type).map(({ payload }) => payload as { coins: number });
  expect(told).toMatchObject([{ hasLeft: true }]);
  expect(server.change(({ coins }) => coins) - before).toBe(told[0]!.coins);
});

test('forty players find a place: where it gets crowded, another room opens', () => {
  listMachines([{ id: 7, level: 1 }]);
  const first = new GameServer();
  const visitors = [first, ...Array.from({ length: 39 }, () => new GameServer(first))];
  for (const visitor of visitors) visitor.raise(RoomEntered, { matching: { feature: SOCIAL_LIFT, machineId: 7, notOnFloor: '' } });
  const told = visitors.map(({ pushes }) => pushes.filter(({ type }) => type === RoomJoined.type).length);
  // A room opens with nine residents and takes newcomers up to 26 people, which leaves 17 for
  // players: 17 + 17 + 6 makes forty in three rooms.
  expect([told, first.change(() => socialRooms.all().length)]).toEqual([visitors.map(() => 1), 3]);
});
