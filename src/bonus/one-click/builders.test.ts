import { expect, test } from 'vitest';
import { reader } from '../../runtime/record.ts';
import { chipsReward, freeSpinsMode, multiplierWheel, sectorColorWheel, timeCashFreeSpinsPicker } from './api.ts';
import { MiniGameServer, type Wedge } from './mini-games.ts';

interface Told {
  readonly winAll?: boolean;
  readonly skuValue?: number;
  readonly fsMode?: number;
  readonly clientInfo?: Record<string, string[]>;
}
const wedge = (wedgeId: number, { winAll = false, skuValue = 0, fsMode = 0, clientInfo }: Told = {}): Wedge => ({
  wedgeId,
  info: { winAll, clientInfo },
  rewards: [{ info: { skuId: '1', skuValue, skuData: { fsMode } } }],
});
const preview = (wedges: Wedge[], initialWin = 0) => ({ wedges, info: { targetType: 'COINS', initialWin } });

test.each([
  { winAll: 0, colors: ['red', 'red', 'red', 'red', 'red', 'red'] },
  { winAll: 2, colors: ['white', 'black', 'white', 'red', 'white', 'red'] },
])('colours of a wheel whose sector $winAll wins all', ({ winAll, colors }) => {
  const wedges = [1, 2, 3, 4, 5, 6].map((id) => wedge(id, { winAll: id === winAll }));
  expect(
    sectorColorWheel()
      .buildStartDto(preview(wedges))
      .sectors.map(({ color }) => color),
  ).toEqual(colors);
});

test.each([
  { id: 2, fsModeId: 2 },
  { id: 3, fsModeId: 7 },
])('wedge $id leads to the mode $fsModeId of free spins', ({ id, fsModeId }) => {
  const builder = freeSpinsMode();
  const chosen = wedge(id, { fsMode: 7 });
  expect(builder.buildClickDto(chosen, builder.buildStartDto(preview([chosen]))).parameters).toEqual({ fsModeId });
});

test.each([
  { value: 500, isWin: true, isChanged: false },
  { value: 0, isWin: false, isChanged: true },
  { value: 1500, isWin: true, isChanged: true },
])('a wheel that makes $value of a win of 500', ({ value, ...told }) => {
  const builder = multiplierWheel();
  const start = builder.buildStartDto(preview([wedge(1, { clientInfo: { multiplier: ['x3'] } }), wedge(2)], 500));
  expect(start.sectors.map((sector) => sector.value)).toEqual(['x3', '']);
  expect(builder.buildClickDto(wedge(1, { skuValue: value }), start)).toMatchObject(told);
});

test('the first of each list counts, and the cards that were not chosen keep their order', () => {
  const items = [8, 3, 5].map((amount, i) => wedge(i + 1, { clientInfo: { fsAmounts: [String(amount), '99'], fsModes: ['1'] } }));
  const picker = timeCashFreeSpinsPicker();
  const { chosen, others } = picker.buildClickDto(items[1]!, picker.buildStartDto(preview(items)));
  const chips = wedge(1, { clientInfo: { averageBet: ['1500.5'], textId: ['2'], chipsAmount: ['8'] } });
  expect([chosen.amount, others.map(({ amount }) => amount), chipsReward().buildStartDto(preview([chips]))]).toEqual([
    3,
    [8, 5],
    { state: 'START', averageBet: 1500.5, textId: 2, chipsAmount: 8 },
  ]);
});

test('what other kinds of games add to a reward, and texts that are no numbers, cost no choice', () => {
  const read = reader(MiniGameServer.getGamePreview.answer);
  const told = read({
    wedges: [
      {
        wedgeId: 1,
        info: { clientInfo: { averageBet: [''], chipsAmount: ['8'] } },
        rewards: [{ info: { skuId: 1, skuValue: 5, skuData: ['x'] } }],
      },
    ],
  });
  const builder = chipsReward();
  const start = builder.buildStartDto(told);
  expect([start, builder.buildClickDto(told.wedges[0]!, start)]).toEqual([
    { state: 'START', averageBet: 0, textId: 0, chipsAmount: 8 },
    { state: 'FINISH', textId: 0, wedgeId: 1, skuId: '1' },
  ]);
});
