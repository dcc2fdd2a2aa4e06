/** What the partner's loyalty server answers, from what players have earned in the game. */

import { earnings, levelFor, levels, membershipOf, promotions } from '../../../src/offers/loyalty/stand-in.ts';
import { clock } from '../../../src/runtime/clock.ts';
import type { Player } from '../../../src/stand-in/player.ts';
import { days, hours } from '../../../src/stand-in/time.ts';
import type { Game } from '../../server/game.ts';
import { Denied } from '../../server/request.ts';
import type { Say } from '../conversation.ts';
import type { Service } from '../server.ts';

type Fields = Readonly<Record<string, unknown>>;
const seconds = (ms: number) => Math.floor(ms / 1000);

/** Whoever asks must be in the session of the player for whom they ask. */
function change(game: Game, fields: Fields, work: (player: Player) => object): Promise<string> {
  const id = game.playerOf({ sessionId: String(fields['sessionId']) });
  if (String(id) !== String(fields['userId'])) throw new Denied(403, 'This is another player.');
  return game.change(id, 'loyalty', work);
}

const rates = (baseRate: number) => ({
  rates: [
    { lowerBound: 0, upperBound: 9.99, baseRate },
    { lowerBound: 10, upperBound: 1000, baseRate },
  ],
  bonusMultiplier: 0,
});

function widgetData(player: Player, site: string, say: Say): object {
  const membership = membershipOf(player);
  const { points, change: statusChangeEvent, steps, accountId, changedAt } = membership;
  membership.change = undefined;
  const { statusId } = levelFor(points);
  const next = levels.find(({ minPoints }) => minPoints > points);
  const yearEnd = seconds(Date.UTC(new Date(clock.now()).getUTCFullYear() + 1, 0));
  return {
    oneApiVersion: '1.2',
    timestamp: clock.now() / 1000,
    config: {
      pxVersion: '1',
      cdnWebsiteUrl: site,
      statusChangeRetryCount: 3,
      retryBackoff: 2,
      pxUrl: site,
      pxApiKey: '',
      consentManagementServiceUrl: site,
      newUserStatusPoints: earnings.welcome,
      rewardCreditsCap: earnings.creditsCap,
      statuses: levels,
    },
    message: { isEnabled: true, unreadMessagesCount: accountId ? 0 : 1 },
    statusChangeEvent,
    status: {
      statusId,
      statusPoints: points,
      statusPointsUntilStatusUp: next ? next.minPoints - points : 0,
      statusExpiration: yearEnd,
      statusPointsExpiration: yearEnd,
      statusPointsCurrentYear: points,
      statusIdPostExpiration: Math.max(1, statusId - 1),
      lastStatusChangeTime: seconds(changedAt),
      pxEnabled: 1,
      pxHidden: 0,
      pxAccountId: accountId,
      pxNumber: accountId,
      ltPlayer: 0,
      features: [],
    },
    promotions: promotions().map((one) => ({
      ...one,
      name: say(`promotion_${one.id}`),
      description: say(`promotion_${one.id}_how`, earnings.signIn),
    })),
    exchangeRate: {
      statusPoints: rates(earnings.pointsPerUnit),
      rewardCredits: rates(earnings.creditsPerUnit),
      expiration: seconds(clock.now() + days(1)),
      currency: 'USD',
    },
    expiration: seconds(clock.now() + hours(1)),
    clientStepsCompleted: steps,
    appRewards: { levelUp: { statusPoints: earnings.levelUp } },
  };
}

const member = (player: Player) => {
  const { accountId, credits } = membershipOf(player);
  return {
    accountId,
    firstName: player.name,
    lastName: '',
    tierCode: levelFor(membershipOf(player).points).statusLabel,
    pxNumber: accountId,
    postedRCBalance: credits,
    unpostedRCBalance: 0,
    isIdVerified: accountId ? 1 : 0,
  };
};

export const loyaltyService: Service = {
  widgetData: (game, fields, site, say) => change(game, fields, (player) => widgetData(player, site, say)),
  updateClientSteps: (game, fields) =>
    change(game, fields, (player) => {
      const membership = membershipOf(player);
      membership.steps = [...new Set([...membership.steps, String(fields['stepId']).slice(0, 50)])].slice(-100);
      return {};
    }),
  getPXUserInfo: (game, fields) => change(game, fields, member),
  /** The records of the game's loyalty client; nobody reads them here. */
  instrument: async () => ({}),
  /** The site's own: the player opens an account, and gets the promised credits once. */
  linkAccount: (game, fields) =>
    change(game, fields, (player) => {
      const membership = membershipOf(player);
      if (!membership.accountId) {
        membership.accountId = `MR${100_000 + player.id}`;
        membership.credits += earnings.signIn;
      }
      return member(player);
    }),
};
