import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import type { Player } from '../../stand-in/player.ts';
import { userBonuses } from '../../store/user-bonuses/api.ts';
import { userBonusStandIn } from '../../store/user-bonuses/stand-in.ts';
import { MysteryGift } from './api.ts';
import { floatAt } from './floating.ts';
import drawn from './gift.scene.ts';
import { boxType, isBigWin, winOf, winType } from './model.ts';
import { mysteryGiftModule } from './module.ts';
import type { BoxOption } from './server.ts';
import { holdMysteryGift, mysteryGiftStandIn } from './stand-in.ts';

const [plain, times, joker] = [
  { multiplier: 1, isJoker: false },
  { multiplier: 3, isJoker: false },
  { multiplier: 1, isJoker: true },
];

async function enter(give: (player: Player) => string) {
  const server = new GameServer(mysteryGiftStandIn, userBonusStandIn);
  const bonusId = server.change(give);
  const game = await startGame([mysteryGiftModule], server, drawn);
  return { ...game, bonusId, coins: () => server.change((player) => player.coins) };
}

test.each([
  { box: 0, what: 'an amount' },
  { box: 1, what: 'an amount three times' },
  { box: 2, what: 'what is in all boxes' },
])('a box with $what pays what the screen says, once', async ({ box }) => {
  const { session, bonusId, tap, see, coins } = await enter((player) => holdMysteryGift(player, [plain, times, joker]));
  const before = coins();
  const playing = session.ask(MysteryGift.playBonus, { bonusId });
  await tap('boxBtn', box);
  const total = await see('totalWinTxt');
  await tap('collectBtn');
  expect([await playing, Number(total.text.replaceAll(',', ''))]).toEqual([true, coins() - before]);
  expect(session.get(userBonuses).held).toEqual([]);
});

test('who turns back before the choice finds the gift again', async () => {
  const { session, bonusId, see, back } = await enter((player) => holdMysteryGift(player));
  const playing = session.ask(MysteryGift.playBonus, { bonusId });
  await see('boxBtn');
  await expect.poll(() => back().then(() => Promise.race([playing, 'plays']))).toBe(false);
  await session.get(userBonuses).refresh();
  expect(session.get(userBonuses).held.map((held) => held.bonusId)).toEqual([bonusId]);
});

const options = (...all: readonly [amount: number, multiplier: number, isJoker?: boolean][]): BoxOption[] =>
  all.map(([baseAmount, multiplier, isJoker = false], index) => ({ index, baseAmount, multiplier, isJoker }));

test.each([
  { boxes: options([100, 1], [200, 1], [300, 1]), type: 'NORMAL', win: 100, isBig: false, why: 'the least of three' },
  {
    boxes: options([100, 4, true], [200, 1], [300, 1]),
    type: 'MULTIPLIER',
    win: 400,
    isBig: true,
    why: 'a multiplier counts more than a joker',
  },
  { boxes: options([100, 1, true], [200, 1], [300, 1]), type: 'JOKER', win: 600, isBig: true, why: 'all three' },
  {
    boxes: options([100, 1, true], [200, 2], [300, 1]),
    type: 'JOKER_MULTIPLIER',
    win: 800,
    isBig: true,
    why: 'all three, one of them twice',
  },
])('the first box is $type and wins $win: $why', ({ boxes, type, win, isBig }) => {
  const [picked] = boxes;
  expect([winType(boxes, picked!), winOf(boxes, picked!), isBigWin(boxes, picked!)]).toEqual([type, win, isBig]);
  expect(boxType(boxes[1]!)).not.toBe('JACKPOT');
});

test('a box begins where it stands, and its round has no jump', () => {
  for (const start of [0, 0.75 * Math.PI, 1.25 * Math.PI]) {
    expect(floatAt(0, start)).toBe(0);
    expect(floatAt(1, start)).toBeCloseTo(0);
  }
  expect([floatAt(0.25, 0), floatAt(0.75, 0)]).toEqual([15, -15]);
});
