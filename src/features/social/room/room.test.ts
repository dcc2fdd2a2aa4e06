/*
 * Runs two players without a screen against one real test server, and checks that what one of them
 * does arrives in the room model of the other. News travels through the server, so expectations
 * about the other player poll instead of looking once. The steps build on each other: the seat
 * taken first is the one refused later.
 */
import { expect, test } from 'vitest';
import { Headless } from '../../../../local/server/headless.ts';
import { testServer } from '../../../../local/server/testkit.ts';
import { IGameSession } from '../../../net/session.ts';
import { getCellContent, hall, seats } from './model/floor.ts';
import { positionsIn } from './model/room.ts';
import { LeaveReason, SocialLiftService } from './service.ts';

const { server, control } = await testServer();

async function visitor() {
  const session = await new Headless(server.address).play();
  const room = new SocialLiftService(session);
  // Starts listening before connecting, so that an answer which arrives while `connect` is still
  // running is not missed.
  const joined = session.next(room.userJoinAccepted);
  await room.connect({ machineId: 0, notOnFloor: '' });
  await joined;
  return { session, room, id: session.get(IGameSession).userId };
}
/**
 * Looks through the eyes of one visitor at anybody's place, and gives undefined while that
 * visitor's model does not know the id.
 */
const standsAt = ({ room }: Awaited<ReturnType<typeof visitor>>, id: string) => {
  const { position } = room.roomModel.userWith(id) ?? {};
  return position && getCellContent(position);
};

test('two players meet: each sees the other walk, a seat is taken by one, and who was cut off stands where the server says', async () => {
  const ann = await visitor();
  const bo = await visitor();
  expect(bo.room.roomModel.roomNumber).toBe(ann.room.roomModel.roomNumber);
  await expect.poll(() => ann.room.roomModel.isUserExistInRoom(bo.id)).toBe(true);

  const isFree = (cell: (typeof seats)[number]) => !ann.room.roomModel.isTaken(cell);
  const seat = seats.find(isFree);
  const refused: unknown[] = [];
  bo.session.on(bo.room.userPositionIsOccupied, (cell) => refused.push(cell));
  await ann.room.changeCurrentUserPosition(seat!);
  // Bo may try only once the seat is known to be taken, or he could win it himself.
  await expect.poll(() => standsAt(bo, ann.id)).toEqual(getCellContent(seat!));
  await bo.room.changeCurrentUserPosition(seat!);
  await expect.poll(() => refused).toEqual([seat]);
  expect(standsAt(bo, bo.id)?.contentType).toBe('HALL');

  await control.cut();
  await ann.room.changeCurrentUserPosition(hall.find(isFree)!);
  await ann.room.changeCharacter(4);
  await expect.poll(() => bo.room.roomModel.userWith(ann.id)?.characterType).toBe(4);
  // Sorted, since the two models may list people in a different order. Ann's side is read once,
  // and only Bo's is polled.
  await expect.poll(() => positionsIn(bo.room.roomModel.state).sort()).toEqual(positionsIn(ann.room.roomModel.state).sort());

  await ann.room.leaveRoom(ann.session, LeaveReason.LEAVE);
  await expect.poll(() => bo.room.roomModel.isUserExistInRoom(ann.id)).toBe(false);
  for (const { session } of [ann, bo]) session.end();
});
