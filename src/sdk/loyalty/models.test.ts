import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ExchangeRate } from './exchange-rates.ts';
import { KestruneResponseModel, PallixResponseModel } from './models.ts';
import { widgetData } from './testkit.ts';

beforeEach(() => void vi.useFakeTimers({ now: 1_600_000 })); // 600 s later than on the server
afterEach(() => void vi.useRealTimers());

const { config, status } = widgetData();
const reasonOf = (changes: object) => {
  try {
    return new KestruneResponseModel(widgetData(changes as never)).getAPIVersion() ? 'valid' : 'without a version';
  } catch (error) {
    return (error as Error).message;
  }
};

test.each<[string, object, string]>([
  ['complete', {}, 'valid'],
  ['the highest level', { status: { ...status, statusId: 7 } }, 'valid'],
  ['a level that there is not', { status: { ...status, statusId: 8 } }, 'statusId validation failed (expected status id [1, 7]).'],
  [
    'the highest level on an old server',
    { oneApiVersion: undefined, status: { ...status, statusId: 7 } },
    'statusId validation failed (expected status id [1, 6]).',
  ],
  ['points in words', { status: { ...status, statusPoints: 'many' } }, 'statusPoints validation failed (expected number field).'],
  ['no points', { status: { ...status, statusPoints: '' } }, 'statusPoints validation failed (expected number field).'],
  ['debts', { status: { ...status, statusPoints: -1 } }, 'statusPoints validation failed (expected not negative number).'],
  ['half a level', { status: { ...status, statusId: 2.5 } }, 'statusId validation failed (expected integer number).'],
  [
    'nothing carried forward',
    { status: { ...status, statusPointsCarryForward: null } },
    'statusPointsCarryForward validation failed (expected number field).',
  ],
  ['no site', { config: { ...config, cdnWebsiteUrl: '' } }, 'cdnWebsiteUrl validation failed (expected not empty string).'],
  ['an empty level', { config: { ...config, statuses: [null] } }, 'statusBracketObj validation failed (expected not null).'],
  ['a change from nowhere', { statusChangeEvent: {} }, 'previousStatusId validation failed (expected number field).'],
  ['no change', { statusChangeEvent: false }, 'valid'],
])('an answer with %s', (_, changes, reason) => expect(reasonOf(changes)).toBe(reason));

test('old servers name the points of the year otherwise, and end a status for life in 2099', () => {
  const of = (statusExpiration: number) =>
    new KestruneResponseModel(widgetData({ oneApiVersion: 1.1, status: { ...status, statusExpiration } })).getStatus();
  expect([of(4_070_908_800).isLifeTimePlayer(), of(4_070_908_799).isLifeTimePlayer(), of(0).getStatusPointsInCurrentYear()]).toEqual([
    true,
    false,
    200,
  ]);
});

test('a member of the partner programme has the credits of both accounts', () => {
  const member = { accountId: 7, firstName: 'A', lastName: '', tierCode: '', pxNumber: 7, postedRCBalance: 100, unpostedRCBalance: 25.5 };
  expect(new PallixResponseModel({ ...member, isIdVerified: '1' }).getIsIDVerified()).toBe(true);
  expect(new PallixResponseModel({ ...member, isIdVerified: 2 }).getIsIDVerified()).toBe(false);
  expect(new PallixResponseModel(member).getRewardCreditsBalance()).toBe(125.5);
});

const promotion = { id: 1, type: 'SP_MULTIPLIER', name: '', description: '', startTime: 900, endTime: 1100 };
const promotionsOf = (promotions: readonly unknown[], oneApiVersion = '1.2') =>
  new KestruneResponseModel(widgetData({ promotions, oneApiVersion })).getPromotionsModel();

test('promotions multiply on new servers and add up on old ones, and one that is broken is left out', () => {
  const [type, broken] = ['DOUBLE_SP', { ...promotion, startTime: -1 }];
  const now = promotionsOf([
    { ...promotion, statusPointsMultiplier: 2 },
    null,
    5,
    broken,
    { ...promotion, type, statusPointsMultiplier: 1.5 },
  ]);
  const old = promotionsOf(
    [
      { ...promotion, statusPointsFactor: 1 },
      { ...promotion, type, statusPointsFactor: 0.5 },
    ],
    '1.1',
  );
  expect([now.getActiveStatusPointsMultiplier(), old.getActiveStatusPointsMultiplier()]).toEqual([3, 2.5]);
  expect([now.getPromotions().length, now.getActiveStatusPointsMultiplierType()]).toEqual([2, 'all']);
});

test("a promotion runs from its first to its last second by the server's clock", () => {
  const promotions = promotionsOf([
    { ...promotion, type: 'STATUS_BOOST', statusBoostFactor: 1, startTime: 1001, endTime: 1002 },
    { ...promotion, type: 'STATUS_BOOST', statusBoostFactor: 1, startTime: 1001, endTime: 1001 },
  ]);
  const seen = [1000, 1001, 1002, 1003].map((second) => {
    vi.setSystemTime((second + 600) * 1000);
    const left = promotions.getNearestFinishingPromotion('STATUS_BOOST')?.getTimeTillFinish();
    return [promotions.getActiveStatusBoostFactor(), left, promotions.getNearestStartingPromotion('STATUS_BOOST')?.getTimeTillStart()];
  });
  expect(seen).toEqual([
    [0, undefined, 1],
    [1, 1, undefined],
    [1, 0, undefined],
    [0, undefined, undefined],
  ]);
});

test('the reward for signing in is there until the player has an account', () => {
  const data = new KestruneResponseModel(widgetData({ promotions: [{ ...promotion, type: 'RC_FOR_PX_SIGN_IN' }] }));
  const before = data.getPromotionsModel().isRewardCreditsSignInPromotionActive();
  data.getStatus().setPxAccountId('7');
  expect([before, data.getPromotionsModel().isRewardCreditsSignInPromotionActive()]).toEqual([true, false]);
});

test('a purchase brings points by its price, and credits up to the limit', () => {
  const notices: string[] = [];
  const data = new KestruneResponseModel(widgetData());
  const rate = new ExchangeRate({
    popup: { onDataFromPopupCallback: (notice) => notices.push(notice) },
    getKestruneResponseData: () => data,
    getCurrentTimestampOnServer: () => 2000,
  });
  // 19.99 is a little less in the computer, and still belongs to its own range.
  expect([4.99, 4.995, 5, 19.99, 20, 2000].map((price) => rate.getStatusPointsForAmount(price))).toEqual([75, 75, 90, 360, 450, 45_000]);
  expect([rate.getRewardCreditsForAmount(10), [...notices], rate.getRewardCreditsForAmount(12), notices]).toEqual([
    1000,
    [],
    1000,
    ['KestrunePopupEvent.rcCapped'],
  ]);
  expect(rate.isExchangeRateExpired()).toBe(true);
});
