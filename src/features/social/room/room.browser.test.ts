import { expect } from 'vitest';
import { test } from '../../../../tools/browser-test.ts';
import type { Player } from '../../../../tools/player.ts';
import type { Vector2D } from '../../../engine/nodes/values.ts';
import { range } from '../../../runtime/numbers.ts';
import { nameOf } from '../../../stand-in/names-and-avatars.ts';
import { type CellPosition, getCellContent, hall, seats } from './model/floor.ts';
import { placeIn } from './plan.ts';

/** Each window is another player, who takes the lift to the same floor. */
const floor = '?screen=feature&story=features/social/room/a room full of people';
const inRoom = '//changeRoomBtn';
const atMachine = '//spinBtn';

const isAt = (one: Vector2D | undefined, other: Vector2D) =>
  one !== undefined && Math.abs(one.x - other.x) < 3 && Math.abs(one.y - other.y) < 3;

/** Where everybody stands, as this player sees it. */
async function people({ page }: Player): Promise<Readonly<Record<string, Vector2D>>> {
  return page.evaluate(() => {
    const spots = tessaron!.game.screen.find('names')?.children ?? [];
    return Object.fromEntries(spots.map(({ x, y, children }) => [(children[0] as unknown as { text: string }).text, { x, y }]));
  });
}

/** In one go: the world scrolls with whoever walks, and a finger that comes later may touch a machine. */
const touchFloor = ({ page }: Player, point: Vector2D): Promise<void> =>
  page.evaluate((point) => {
    const { screen, touches } = tessaron!.game;
    const there = screen.find('world')!.toScreen(point);
    touches.down(-1, there, performance.now());
    touches.up(-1, there, performance.now());
  }, point);

/** Goes somewhere else, until the other one has seen it. */
async function walk(player: Player, name: string, other: Player): Promise<void> {
  const before = await other.until(`to see ${name}`, async () => (await people(other))[name]);
  // Far ones may lie behind the bars at the edges of the screen, and residents may stand on some.
  const away = (cell: CellPosition) => Math.hypot(placeIn(cell).x - before.x, placeIn(cell).y - before.y);
  const [, ...goals] = hall.toSorted((a, b) => away(a) - away(b)).slice(0, 6);
  let turn = 0;
  await other.until(`to see ${name} walk`, async () => {
    await touchFloor(player, placeIn(goals[turn++ % goals.length]!)); // again while a connection comes back
    const { [name]: now } = await people(other);
    return now && !isAt(now, before);
  });
}

/** Touches the bubble over their own head, and then a picture, until the other one sees it there. */
async function wave(player: Player, name: string, other: Player): Promise<void> {
  await other.until(`to see ${name} wave`, async () => {
    // The pictures leave after some seconds, which a busy machine may need for one look.
    if (!(await player.touch('//emojiRow/*[last()]'))) await player.touch('//bubbleBtn[@touchable]');
    const { [name]: at } = await people(other);
    return other.page.evaluate((at) => {
      const spots = tessaron!.game.screen.find('people')?.children ?? [];
      return spots.some((spot) => spot.x === at?.x && spot.y === at.y && spot.find('bubble')?.visible);
    }, at);
  });
}

/** Residents hold some of the seats, and may be quicker with another. Answers the machine's place in the room. */
async function sitDown(player: Player, name: string): Promise<number> {
  let seat = seats[0]!;
  await player.until('to sit at a machine', async () => {
    if (await player.sees(atMachine)) return true;
    if (!(await player.sees(inRoom))) return false;
    const { [name]: _, ...others } = await people(player);
    const isFree = (one: typeof seat) => !Object.values(others).some((other) => isAt(other, placeIn(one)));
    // They may be about to sit down there. While somebody still walks away, none may look free.
    if (!isFree(seat)) seat = seats.find(isFree) ?? seat;
    await touchFloor(player, placeIn(seat));
    return false;
  });
  return getCellContent(seat).id;
}

const whatTheyDo = 'two players meet in a room, see each other walk, wave, sit and win, and play a team game to its end';
test(whatTheyDo, async ({ open, openAnother, server: { control } }) => {
  const players = await Promise.all([open(floor), openAnother(floor)]);
  const [ann, bo] = players;
  const [annId, boId] = [await ann.me(), await bo.me()];
  for (const player of players) await player.see(inRoom);
  expect(await ann.all('//sceneIconRoot')).toEqual([]); // the hall has made room
  await walk(ann, nameOf(annId), bo);
  await wave(ann, nameOf(annId), bo);
  await control.cut(); // both come back, and stand where they were
  await walk(bo, nameOf(boId), ann);

  const machine = await sitDown(ann, nameOf(annId));
  await bo.until('to see the other sit', async () => isAt((await people(bo))[nameOf(annId)], placeIn(seats[machine]!)));
  await control.force(annId, 'hugeWin');
  await ann.tap(atMachine);
  await bo.see(`//machine${machine}//arrow[@state = "HOT"]`);

  await sitDown(bo, nameOf(boId));
  const { balance } = await control.status(boId);
  await control.story(annId, 'features/social/room', 'the others fight red against blue', 'happens');
  for (const player of players) {
    await player.hurry(8);
    await player.tap('//btn_cheer');
  }
  for (const left of range(6).reverse()) {
    await control.skip(7000);
    for (const player of players)
      await player.until(`to see that ${left} rounds are left`, async () => {
        const [rounds] = await player.all('//rounds_txt');
        return !rounds || Number(rounds.text?.replace(/\D/g, '')) <= left;
      });
  }
  for (const player of players) await player.see(`${atMachine}[@touchable]`);
  expect((await control.status(boId)).balance).toBeGreaterThan(balance);
});
