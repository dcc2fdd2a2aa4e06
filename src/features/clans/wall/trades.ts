/** What members give each other: features bring their own kinds by `tradesOnWall`, and the wall knows none of them. */

import { hasFlag } from '../../../framework/feature.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import { IGameSession } from '../../../net/session.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { logEvent, type Outcome, safe } from '../../../runtime/server.ts';
import { type Flag, segments } from '../../../runtime/server/flags.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { Clans, getCurrentClanId } from '../clans/api.ts';
import {
  type ActiveAsks,
  ClanWall,
  type TradedItem,
  tradesOnWall,
  type WallAskResult,
  type WallTrade,
  type WallTradeFeature,
  wallTrades,
} from './api.ts';
import { type GettingWallMessageDto, type TradeError, tradeErrors, WallMessageReceived, WallServer, WallTradeServer } from './server.ts';
import { WallSettings } from './settings.ts';
import { tradeFeatureOf, tradeNames, wallTradeFeatures } from './trade-features.ts';

const log = logger('WallTrade', Category.FEATURE);

export const tradeOf = (host: Host, feature: WallTradeFeature): WallTrade | undefined =>
  host.get(wallTrades).value.find((one) => one.feature === feature && one.isEnable(host));
/** What one can ask for. The order doesn't depend on which feature has started first. */
export const openTrades = (host: Host): readonly WallTrade[] =>
  wallTradeFeatures.flatMap((feature) => {
    const trade = tradeOf(host, feature);
    return trade?.openAskScreen ? [trade] : [];
  });

/** The item's name, or nothing where its feature has none. */
export const itemNameOf = async (host: Host, item: TradedItem): Promise<string> =>
  (await tradeOf(host, item.feature)?.getItemName?.(host, item)) ?? '';

const packages: Readonly<Record<WallTrade['assetsTag'], string>> = {
  WALL_MAIN_POPUP: 'Wall/Trade',
  COLLECTIBLES_POPUPS: 'GlimCards/Card',
};
/** The pictures of a feature's items. Without them a row says in words what it is about. */
export const fetchTradeAssets = (host: Host, { assetsTag }: WallTrade): Promise<boolean> => fetchAssets(host, packages[assetsTag]);

/** Opens what the feature asks its clan with. */
export async function openWallTradeFeature(host: Host, feature: WallTradeFeature): Promise<void> {
  const trade = host.get(wallTrades).value.find((one) => one.feature === feature && one.openAskScreen);
  if (!trade?.openAskScreen) return log.error(`Can not open feature=${feature} from wall trade, feature opening not implemented`);
  logOpenTradeArena(host, feature);
  await covered(host, (me) => fetchTradeAssets(me, trade));
  await trade.openAskScreen(host);
}

function logOpenTradeArena(host: Host, feature: WallTradeFeature): void {
  const name = host.get(wallTrades).value.find((one) => one.feature === feature)?.name;
  if (!name) log.error(`Not possible to parse ${feature} from GameFeature to string`);
  logEvent(host, 'openTradeArenaInClanChatEvent', { feature: name ?? '' });
}

type TradeResult = 'GIVEN' | TradeError | 'REFUSED';

/** A refusal is an answer like any other: somebody was faster, or the player has none left. */
export async function sendTradeItem(host: Host, clanId: string, tradeId: string): Promise<TradeResult> {
  const { isSuccess, errorCode } = await host.ask(safe(WallTradeServer.sendItem), { clanId, tradeId });
  if (isSuccess) return 'GIVEN';
  return (Object.keys(tradeErrors) as TradeError[]).find((name) => tradeErrors[name] === errorCode) ?? 'REFUSED';
}

type AskAnswer = Outcome<{ readonly timeToNextAskMs: number } | undefined>;

/** The error counts before the data. */
export function askResultOf(answer: AskAnswer | undefined): WallAskResult {
  if (!answer) {
    log.error('dto is null');
    throw new Error('dto is null');
  }
  if (answer.errorCode === tradeErrors.USER_NOT_IN_CLAN) return 'USER_NOT_IN_CLAN';
  if (answer.errorCode === tradeErrors.COOL_DOWN_IS_ACTIVE) return 'COOL_DOWN_IS_ACTIVE';
  if (answer.isSuccess && answer.data) return { nextAskAt: clock.now() + answer.data.timeToNextAskMs };
  log.error('responseDto.Data is null.');
  return 'EMPTY';
}

/** The message on the wall speaks for itself; why there is none must be said. */
async function tellOfAsk(host: Host, result: 'EMPTY' | 'COOL_DOWN_IS_ACTIVE'): Promise<void> {
  await host.show(GenericPopup, {
    title: words(host, 'wall_ask_title'),
    lines: [words(host, result === 'EMPTY' ? 'wall_ask_failed' : 'wall_ask_later')],
    picture: 'ui/clock',
    buttons: [words(host, 'popups_btnName_Ok')],
  });
}

/** Who has no clan is invited to one instead. */
export async function askForItem(host: Host, { feature, itemId, itemGroupId = '' }: TradedItem): Promise<WallAskResult> {
  const clanId = await getCurrentClanId(host);
  const result = clanId
    ? askResultOf(await host.ask(safe(WallTradeServer.ask, Object.values(tradeErrors)), { clanId, feature, itemId, itemGroupId }))
    : 'USER_NOT_IN_CLAN';
  if (result === 'USER_NOT_IN_CLAN') await host.ask(Clans.showJoinInvite, { onlyOnce: false, activationSource: 'WallTrade' });
  else if (typeof result === 'string') await tellOfAsk(host, result);
  return result;
}

/** What the player is waiting for, and when they may ask again. */
export async function activeRequests(host: Host, feature: WallTradeFeature): Promise<ActiveAsks | undefined> {
  const clanId = tradeOf(host, feature) && (await getCurrentClanId(host));
  const answer = clanId ? await host.attempt(host.ask(WallTradeServer.activeRequests, { clanId, feature })) : undefined;
  return answer && { itemIds: answer.itemIds, nextAskAt: clock.now() + answer.timeToNextAskMs };
}

/** A wish of somebody's that still stands. Once it is granted, another member's message about that takes its place. */
function wishIn({ user, payload }: GettingWallMessageDto): (TradedItem & { readonly by: string }) | undefined {
  const { feature: name, itemId, itemGroupId, requesterUserId, expirationTs = Infinity } = payload ?? {};
  const feature = tradeFeatureOf(name);
  const by = requesterUserId || (user?.userId ?? '');
  if (!feature || !itemId || expirationTs <= clock.now() || (user?.userId || by) !== by) return undefined;
  return { by, feature, itemId, ...(itemGroupId && { itemGroupId }) };
}

/** Tells once of each wish that the player could grant: when it comes, or when they get what somebody wishes for. */
export function tellWhoCanHelp(host: Host): void {
  const told = new Set<string>();
  const tellOf = async (me: Host, message: GettingWallMessageDto) => {
    const wish = wishIn(message);
    if (!wish || wish.by === me.get(IGameSession).userId || told.has(message.messageId)) return;
    const { by: _, ...item } = wish;
    if (!(await tradeOf(me, item.feature)?.getSpares?.(me, item))) return;
    told.add(message.messageId);
    me.publish(ClanWall.canHelp, item);
  };
  host.on(WallMessageReceived, ({ message }) => tellOf(host, message));

  const lookForWishes = latest(host, async (me, wanted: WallTradeFeature) => {
    const wallId = tradeOf(me, wanted) && (await getCurrentClanId(me));
    if (!wallId) return;
    const { WALL_DEFAULT_MESSAGES_GETTING_COUNT: count } = me.get(WallSettings);
    const answer = await me.attempt(me.ask(WallServer.messages, { wallId, channels: ['TRADE'], count }));
    for (const message of answer?.messages ?? []) if (tradeFeatureOf(message.payload?.feature) === wanted) await tellOf(me, message);
  });
  host.on(ClanWall.sparesChanged, ({ feature }) => lookForWishes(feature));
}

// --- Items of the games that have no folder of their own for this ------------------------------------------------------

interface Picked {
  readonly feature: WallTradeFeature;
  readonly flags: readonly Flag[];
  readonly picture: string;
  /** The dynamic asset with the item's name. */
  readonly assetId: string;
}
const assetName = 'itemName';

async function getItemName(host: Host, assetId: string): Promise<string> {
  const name = (await optionalAsset(host, assetId))?.text(assetName);
  if (!name) log.error(`Clan wall trade: Assets service for AssetsId = ${assetId} assetName = ${assetName} return null.`);
  return name ? words(host, name) : '';
}

async function askWithQuestion(host: Host, item: TradedItem, picture: string): Promise<void> {
  const answer = await host.show(GenericPopup, {
    title: words(host, 'wall_ask_title'),
    lines: [words(host, 'wall_ask_question', (await itemNameOf(host, item)) || words(host, 'wall_item'))],
    picture,
    buttons: [words(host, 'wall_ask')],
  });
  if (answer === 'FIRST_BUTTON') await host.ask(ClanWall.askFor, item);
}

const picks: readonly Picked[] = [
  {
    feature: 'BlastPicks',
    flags: ['BlastSeasonal', 'wallTrade', 'wallTradeBlastGame'],
    picture: 'Wall/Trade/bomb',
    assetId: 'wall_trade_blast',
  },
  {
    feature: 'PickABoom',
    flags: ['BlastSeasonal', 'wallTrade', 'wallTradePickABoom'],
    picture: 'Wall/Trade/firecracker',
    assetId: 'wall_trade_pickaboom',
  },
  {
    feature: 'SnakeDice',
    flags: [segments.SNAKES_AND_LADDERS, 'wallTrade', 'wallTradeSnake'],
    picture: 'Wall/Trade/die',
    assetId: 'wall_trade_snl',
  },
  {
    feature: 'DoorsTickets',
    flags: [segments.DOORS_GAME, 'wallTrade', 'wallTradeDoorsGame'],
    picture: 'Wall/Trade/ticket',
    assetId: 'wall_trade_doors',
  },
];

export const pickTrades = picks.map(({ feature, flags, picture, assetId }) =>
  tradesOnWall({
    feature,
    name: tradeNames[feature],
    assetsTag: 'WALL_MAIN_POPUP',
    isEnable: (host) => flags.every((flag) => hasFlag(host, flag)),
    drawIcon: (host, into) => bindImage(host, picture, into),
    getItemName: (host) => getItemName(host, assetId),
    openAskScreen: (host) => askWithQuestion(host, { feature, itemId: tradeNames[feature] }, picture),
  }),
);
