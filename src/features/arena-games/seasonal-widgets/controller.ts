import { interrupt } from '../../../framework/screen/interrupt.ts';
import { openMachine } from '../../../machine/api.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { logEvent } from '../../../runtime/server.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import type { TileGame, Tokens } from '../kit/api.ts';

const log = logger('SeasonalWidget', Category.FEATURE);

/** What a game's tile can show. */
export interface SeasonalWidgetView {
  /** In percent, at once. */
  setProgress(percentage: number): void;
  updateProgress(host: Host, percentage: number): Promise<void>;
  setOrganicTokens(amount: number, limit: number): void;
  setOrganicTokensWithAnimation(host: Host, amount: number, limit: number): Promise<void>;
  setTotalTokensAmount(organic: number, extra: number): void;
  setWidgetState(amount: number, limit: number): void;
  showFirstTokenTooltip(host: Host): Promise<void>;
  showLimitTokensTooltip(host: Host): Promise<void>;
  showMission(rewards: readonly Sku[], until: number): void;
  hideMission(): void;
}

/** The last second of a mission is none. */
const shortestMissionMs = 1000;

interface SeasonalWidget extends Pick<TileGame, 'game' | 'open' | 'extraRewardOf'> {
  readonly view: SeasonalWidgetView;
  /** Whether the arena opens by itself when there is no room for more tokens. */
  readonly opensByItself: boolean;
}

/** Tells of tokens as they come. At the limit it opens the arena as soon as the machine rests. Gives what a tap does. */
export function seasonalWidget(host: Host, widget: SeasonalWidget): () => Promise<void> {
  const { view, game, open, extraRewardOf, opensByItself } = widget;
  const [tokens, board] = [host.get(game.tokens), host.get(game.board)];
  let current: Tokens | undefined;
  let isArenaOpened = false;
  /** All that moves in the widget; it ends with each visit to the arena. */
  let running = host.child();

  function setDataToWidget(model: Tokens): void {
    const { amount, limit, nextTokenPercentage } = model.organicTokens;
    view.setProgress(nextTokenPercentage);
    view.setOrganicTokens(amount, limit);
    view.setTotalTokensAmount(amount, model.extraTokenAmount);
    view.setWidgetState(amount, limit);
    current = model;
  }

  async function openArenaAndRefreshWidgetInfo(place: Host): Promise<void> {
    if (isArenaOpened) return;
    isArenaOpened = true;
    try {
      await host.wait(Promise.resolve(open(place)));
      running.end();
      running = host.child();
      await host.ask(game.refreshTokens);
      if (tokens.value) setDataToWidget(tokens.value);
    } finally {
      isArenaOpened = false;
    }
  }

  async function openArenaIfNeeded(me: Host, { organicTokens: { amount, limit } }: Tokens): Promise<void> {
    if (!opensByItself) return;
    view.setWidgetState(amount, limit);
    let isFree = false;
    const opening = interrupt(me, { rank: 'news', in: ['GAME'] }, async (place) => {
      isFree = true;
      const { machine } = await openMachine(place);
      logEvent(place, 'autoOpenArenaEvent', { feature_name: game.id, machine_id: String(machine) });
      await openArenaAndRefreshWidgetInfo(place); // `me` ends with the visit
    });
    await opening.catch((error: unknown) => me.ended || me.report(error));
    if (!isFree)
      log.warn(`${game.id}: forced arena opening failed. Cancellation requested: ${me.ended}. SyncViewContext created: ${isFree}`);
  }

  async function showGain(me: Host, { organicTokens: { amount, limit }, extraTokenAmount }: Tokens): Promise<void> {
    await view.updateProgress(me, 100);
    await view.setOrganicTokensWithAnimation(me, amount, limit);
    view.setTotalTokensAmount(amount, extraTokenAmount);
  }
  async function tryUpdateTokensAmount(me: Host, before: Tokens | undefined, model: Tokens): Promise<void> {
    const { amount, limit } = model.organicTokens;
    const isGain = before !== undefined && amount > before.organicTokens.amount;
    if (isGain && amount === 1) {
      await showGain(me, model);
      me.start((one) => view.showFirstTokenTooltip(one));
      await view.updateProgress(me, 0);
    } else if (isGain && amount === limit) {
      await showGain(me, model);
      await view.showLimitTokensTooltip(me);
      await openArenaIfNeeded(me, model);
    } else {
      if (isGain) await view.updateProgress(me, 100);
      view.setOrganicTokens(amount, limit);
      view.setTotalTokensAmount(amount, model.extraTokenAmount);
      if (isGain) await view.updateProgress(me, 0);
    }
  }

  let turn = Promise.resolve();
  const onInfoUpdated = (model: Tokens) => {
    const before = current;
    current = model;
    if (isArenaOpened) return;
    turn = turn.then(async () => {
      if (host.ended || isArenaOpened) return;
      const me = running;
      await tryUpdateTokensAmount(me, before, model).catch((error: unknown) => me.ended || host.report(error));
      if (me.ended || current !== model) return;
      view.setWidgetState(model.organicTokens.amount, model.organicTokens.limit);
      await view.updateProgress(me, model.organicTokens.nextTokenPercentage).catch(() => {});
    });
  };

  function onMissionInfoUpdated(): void {
    const info = board.isKnown ? extraRewardOf(board.value) : undefined;
    if (!info) {
      log.info(`${game.id}: onMissionInfoUpdated info is undefined.`);
      view.hideMission();
    } else if (info.until - clock.now() <= shortestMissionMs) view.hideMission();
    else view.showMission(info.rewards, info.until);
  }

  host.on(tokens.changed, (model) => model && (current ? onInfoUpdated(model) : setDataToWidget(model)));
  host.start(async (me) => {
    const known = await me.ask(game.tokens);
    if (known && !current) setDataToWidget(known);
  });
  board.watch(host, onMissionInfoUpdated);
  host.start((me) => me.ask(game.board));
  return () => openArenaAndRefreshWidgetInfo(host);
}
