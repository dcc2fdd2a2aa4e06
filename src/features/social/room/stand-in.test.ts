import { expect, test } from 'vitest';
import { gridRules } from '../../../bonus/team/grid/rules.server.ts';
import { teamGame } from '../../../bonus/team/rules.server.ts';
import { TimePassed } from '../../../stand-in/events.ts';
import { hearingOf, RoomEntered, RoomLeft } from '../../../stand-in/rooms.ts';
import { GameServer } from '../../../stand-in/testkit.ts';
import { getCellContent, seats } from './model/floor.ts';
import { Said, SOCIAL_LIFT, TeamWin } from './model/messages.ts';
import { holderOf } from './model/room.ts';
import { beginTeamGame, socialRooms } from './stand-in.ts';

teamGame('TeamGrid', gridRules);

test('whoever leaves in the middle of a team game still gets their part, though only residents are left to finish it', () => {
  const server = new GameServer();
  const matching = { feature: SOCIAL_LIFT, machineId: 0, notOnFloor: '' };
  server.raise(RoomEntered, { matching });
  server.change((player) => {
    const { state } = socialRooms.of(player)!;
    const free = seats.map((cell) => ({ type: 'SlotMachine', id: getCellContent(cell).id })).find((seat) => !holderOf(state, seat));
    hearingOf(Said.changePosition)!(player, { userId: player.id, position: free });
    beginTeamGame(player, 'TeamGrid');
  });
  server.raise(RoomLeft, { matching });
  const before = server.change(({ coins }) => coins);
  for (let step = 0; step < 8; step++) {
    server.skip(7000);
    server.raise(TimePassed, undefined);
  }
  const told = server.pushes.filter(({ type }) => type === TeamWin.type).map(({ payload }) => payload as { coins: number });
  expect(told).toMatchObject([{ hasLeft: true }]);
  expect(server.change(({ coins }) => coins) - before).toBe(told[0]!.coins);
});
