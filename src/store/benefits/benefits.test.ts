import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { provide } from '../../runtime/inject.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { ITextResolver } from '../../runtime/words.ts';
import { getItemConfig, getSize } from '../offer-box/layout.ts';
import { benefitsOf } from '../pages/benefits.ts';
import { skuOf } from '../rewards/sku.ts';
import rewardTexts from '../rewards/texts.en.json' with { type: 'json' };
import { ExtraBenefits, pageTimerText, useExtraBenefitsBox } from './api.ts';
import { iconStatesOf } from './icon-states.ts';
import texts from './texts.en.json' with { type: 'json' };
import { benefitLine } from './texts.ts';

test.each([
  [3_600_000, '1h'],
  [3_660_000, '1h 1m'],
  [90_000, '1m 30s'],
  [120_000, '2m'],
  [500, '0s'],
  [30 * 3_600_000, '30h'],
])('%i ms are left: %s', async (ms, text) => {
  const { session } = await startGame([], new GameServer());
  const host = session.open('English', [provide(ITextResolver, () => ({ getString: (key) => texts[key as keyof typeof texts] }))]);
  expect(pageTimerText(host, ms)).toBe(text);
});

test('one Buck is no Bucks', async () => {
  const { session } = await startGame([], new GameServer());
  const host = session.open('English', [
    provide(ITextResolver, () => ({ getString: (key) => rewardTexts[key as keyof typeof rewardTexts] })),
  ]);
  const bucks = [1, 1200].map((amount) => skuOf(SkuId.GLIM_BUCKS, amount));
  const benefits = benefitsOf(
    bucks.map((sku) => ({ ...sku, initial: sku, appliedBenefits: [], rawData: sku })),
    [],
  );
  expect(benefits.map((benefit) => benefitLine(host, benefit))).toEqual(['1 Buck', '1,200 Bucks']);
});

test.each([
  ['coins have no compact large look', skuOf(SkuId.COINS, 5), []],
  [
    'old stamps look like new ones',
    skuOf(SkuId.STAMP_IT, { subSkuId: 'LEGACY_COINS_GOLDEN_DOUBLE' }),
    [['benefitsContainer', 'StampItGoldDouble']],
  ],
  ['gems have no diamond stamp', skuOf(SkuId.GEMS_STAMP_IT, { stampType: 'DIAMOND' }), undefined],
  ['a gift is a card', skuOf(SkuId.PROMO, { subSkuId: 'GIFT_AFTER_PURCHASE_OPTION_4' }), [['giftContainer', 'ShowCard4']]],
])('%s', (_, sku, states) => expect(iconStatesOf('large', sku, { size: 'LARGE', viewType: 'COMPACT' })).toEqual(states));

test('a box of five benefits unfolds and folds, for its own type of page alone', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const { session, screen, tap, see } = await startGame([], new GameServer());
  const gems = skuOf(SkuId.GEMS, 5);
  const benefits = benefitsOf(
    Array.from({ length: 5 }, () => ({ ...gems, initial: gems, appliedBenefits: [], rawData: gems })),
    [],
  );
  useExtraBenefitsBox(session, 'GEMS_V2', screen);
  session.publish(ExtraBenefits.requested, { paymentPageType: 'GEMS_V2', benefits });
  session.publish(ExtraBenefits.requested, { paymentPageType: 'COINS_V2', benefits: [] });
  await tap('btnMore');
  const unfolded = (await see('benefitsBox')).state;
  await tap('fade'); // beside the box
  expect([unfolded, (await see('benefitsBox')).state]).toEqual(['ShowFiveItems', 'HideFiveItems']);
});

test('the offer box takes the smallest size that names an option, and the last look of that size', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const items = [
    { itemSize: 'SMALL', title: 'a' },
    { itemSize: 'LARGE', title: 'b' },
    { itemSize: 'LARGE', title: 'c' },
  ] as const;
  const layout = { small: [1], middle: [], big: [1, 2], selectedOptionId: 1, items };
  expect([1, 2, 9].map((id) => getSize(layout, id))).toEqual(['SMALL', 'LARGE', 'SMALL']);
  expect([getItemConfig(layout, 'LARGE')?.title, getItemConfig(layout, 'MIDDLE')?.title]).toEqual(['c', 'a']);
});
