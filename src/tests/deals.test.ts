import { expect, test } from 'vitest';
import { GameServer } from '../framework/testkit.ts';
import { membershipOf } from '../offers/loyalty/stand-in.ts';
import { OffersServer } from '../offers/personal-offers/server.ts';
import { offerTemplates } from '../offers/personal-offers/stand-in.ts';
import { type PaymentPageType, paymentPageTypes } from '../runtime/server/kinds.ts';
import { ordersOn } from '../stand-in/sales.ts';
import type { StandIn } from '../stand-in/stand-in.ts';
import { makeRich } from '../stand-in/story.ts';
import { coinsBoughtFor } from '../store/packs/stand-in.ts';
import { coinsWorth } from '../store/packs/testkit.ts';

const standIns = Object.values(import.meta.glob<Record<string, unknown>>('../**/stand-in.ts', { eager: true })).flatMap((file) =>
  Object.values(file).filter((each): each is StandIn => typeof each === 'object'),
);
/** Their coins and gems only come with what is sold there: a pass, a game, tokens. */
const sellMore = new Set<PaymentPageType>(['X_HUNT_PASS', 'PRIZE_CRAZE', 'FERROWYN_2_PREMIUM', 'DOORS_TICKETS', 'PLAY_TOGETHER_TOKENS']);

test.each([5, 20, 60, 120])('at level %i, no price brings less than in the store, nor ten times as much', async (level) => {
  const server = new GameServer(...standIns);
  server.change((player) => {
    makeRich(player);
    player.level = level;
    membershipOf(player).points = 500_000; // the store gives its best customers more
  });
  for (const { templateId } of offerTemplates) await server.ask(OffersServer.triggerByTemplate, { templateId });
  const sold = server.change((player) =>
    (Object.keys(paymentPageTypes) as PaymentPageType[])
      .filter((page) => !sellMore.has(page))
      .flatMap((page) => ordersOn(player, page))
      .filter((order) => order.currency === 'MONEY' && coinsWorth(player, order) > 0)
      .map(
        (order) => [`${order.pageType} ${order.cost}`, coinsWorth(player, order) / coinsBoughtFor(player, Math.round(order.cost))] as const,
      ),
  );
  expect(sold.length).toBeGreaterThan(20);
  expect(sold.filter(([, times]) => times < 1 || times > 10)).toEqual([]);
});
