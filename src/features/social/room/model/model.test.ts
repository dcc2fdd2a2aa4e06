import { expect, test } from 'vitest';
import { Random } from '../../../../runtime/random.ts';
import { EMPTY, getCellContent, getNearestFreePosition, getPath, hall, hashOf, isSameCell, seats } from './floor.ts';
import {
  cartesianCoordinatesToIsometric,
  generateFakeFloors,
  getCharacterDirection,
  getViewFloor,
  isometricToCartesian,
} from './geometry.ts';
import {
  buildEmojiConfig,
  machineIndicationOf,
  RoomProgressModel,
  SocialBonusTriggerModel,
  tryConvertToCharacterType,
  UserInactiveModel,
} from './records.ts';
import { apply, emptyRoom, positionsIn, type RoomMessage } from './room.ts';

const hallAt = (id: number) => ({ type: 'Hall', id });

test('messages that come late, twice or in any order make the same room', () => {
  const told: RoomMessage[] = [
    { is: 'moved', turn: 1, userId: 'ann', position: hallAt(12) },
    { is: 'profile', turn: 2, userId: 'ann', characterType: 3, avatarUrl: 'ann.png', userName: 'Ann' },
    { is: 'moved', turn: 3, userId: 'bo', position: hallAt(55) },
    { is: 'moved', turn: 4, userId: 'ann', position: { type: 'SlotMachine', id: 2 } },
    { is: 'left', turn: 5, userId: 'bo' },
    { is: 'sign', turn: 6, machine: 2, indication: 'HOT' },
    { is: 'moved', turn: 7, userId: 'bo', position: hallAt(31) },
    { is: 'profile', turn: 8, userId: 'ann', characterType: 5, avatarUrl: 'ann.png', userName: 'Ann' },
    { is: 'left', turn: 9, userId: 'ann' },
  ];
  const inOrder = told.reduce(apply, emptyRoom);
  const chance = new Random(7);
  const others = Array.from({ length: 50 }, () => chance.shuffle([...told, ...chance.sample(told, 4)]).reduce(apply, emptyRoom));
  expect(positionsIn(inOrder)).toEqual([['bo', hallAt(31)]]);
  for (const other of others) expect(other).toEqual(inOrder);
});

test('every seat is reached from everywhere, step by step, without crossing what stands there', () => {
  for (const from of hall)
    for (const seat of seats) {
      const way = getPath(from, seat);
      expect(way.at(-1)).toEqual(seat);
      [from, ...way].slice(1).forEach((cell, i) => {
        const last = [from, ...way][i]!;
        expect(Math.max(Math.abs(cell.rowId - last.rowId), Math.abs(cell.columnId - last.columnId))).toBe(1);
      });
      expect(way.slice(0, -1).every((cell) => getCellContent(cell).contentType === 'HALL')).toBe(true);
    }
  expect([getPath(hall[0]!, hall[0]!), getPath(hall[0]!, EMPTY), new Set([...hall, ...seats].map(hashOf)).size]).toEqual([
    [],
    [],
    hall.length + seats.length,
  ]);
});

test('who gets up finds a free cell beside the machine, or none in a full hall', () => {
  const chance = new Random(1);
  const free = getNearestFreePosition(seats[0]!, () => false, false, chance);
  expect(Math.abs(free.rowId - seats[0]!.rowId) <= 1 && Math.abs(free.columnId - seats[0]!.columnId) <= 1).toBe(true);
  expect(getNearestFreePosition(seats[0]!, (cell) => !isSameCell(cell, hall[9]!), false, chance)).toEqual(hall[9]);
  expect(getNearestFreePosition(seats[0]!, () => true, true, chance)).toBe(EMPTY);
});

test.each([
  [[0, 0], [0, 0.5], 'SOUTH_EAST'],
  [[10, 0], [0, 0], 'SOUTH_WEST'],
  [[0, 0], [0, 10], 'SOUTH_EAST'],
  [[0, 10], [0, 0], 'NORTH_WEST'],
  [[0, 0], [10, 10], 'EAST'],
  [[0, 10], [10, 0], 'NORTH'],
  [[10, 10], [0, 0], 'WEST'],
  [[10, 0], [0, 10], 'SOUTH'],
] as const)('who steps from %s to %s looks %s', ([x, y], [toX, toY], direction) => {
  expect(getCharacterDirection({ x, y }, { x: toX, y: toY })).toBe(direction);
});

test('the way to the screen and back ends where it began', () => {
  const point = { x: 320, y: 64 };
  expect(isometricToCartesian(cartesianCoordinatesToIsometric(point, 700), 700)).toEqual(point);
});

test('the lift shows six digits, and passes one floor of each band', () => {
  expect(['7', '1234567', ''].map(getViewFloor)).toEqual(['000007', '1234567', '000000']);
  const chance = new Random(3);
  expect([generateFakeFloors(1, 10, chance), generateFakeFloors(0, 10, chance), generateFakeFloors(5, 10, chance)]).toEqual([
    [1],
    [],
    [1, 2, 3, 4],
  ]);
  const floors = generateFakeFloors(57, 10, chance);
  expect(floors.map((floor) => Math.floor((floor - 1) / 6))).toEqual([0, 1, 2, 3, 4, 5, 6, 7, 8, 9]);
  expect(Math.max(...floors)).toBeLessThanOrEqual(57);
});

test('what makes no sense reads as the empty record of its kind', () => {
  const trigger = { UserId: '1', UserName: 'Ann', UserInSlotIds: [], BonusType: 'Boss' };
  expect([
    RoomProgressModel({ userId: '1', size: 0 }) === RoomProgressModel.empty,
    RoomProgressModel({ userId: '1', size: -4 }).size,
    UserInactiveModel({ userId: '', kickOutTimeInSec: 0 }) === UserInactiveModel.empty,
    UserInactiveModel({ userId: '', kickOutTimeInSec: -1 }) === UserInactiveModel.empty,
    SocialBonusTriggerModel({ ...trigger, Waiting: -1 }) === SocialBonusTriggerModel.empty,
    SocialBonusTriggerModel({ ...trigger, Waiting: -2 }).waiting,
    buildEmojiConfig({ AvailableEmojiAssetsId: ['a'], DisplayPeriodMs: 0 })?.displayPeriodMs,
    buildEmojiConfig({ AvailableEmojiAssetsId: [], DisplayPeriodMs: 9 }),
    machineIndicationOf('hot'),
    machineIndicationOf('sleepy'),
  ]).toEqual([true, -4, false, true, true, -2, 0, null, 'HOT', 'NONE']);
  expect(['6', 'x', '-1', '7', undefined].map(tryConvertToCharacterType)).toEqual([
    { isKnown: true, characterType: 6 },
    { isKnown: false, characterType: 0 },
    { isKnown: false, characterType: 0 },
    { isKnown: false, characterType: 0 },
    { isKnown: true, characterType: 0 },
  ]);
});
