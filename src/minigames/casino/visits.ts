import { newChips } from '../../bonus/chips/api.ts';
import { Game } from '../../engine/game/game.ts';
import { collectCoins } from '../../framework/motion/coins.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { orErrorPopup } from '../../framework/toolkit/popups.ts';
import { backTaps, touch, type View } from '../../framework/views/view.ts';
import { Machine } from '../../machine/api.ts';
import type { BusEvent } from '../../runtime/bus.ts';
import { type Host, perSession, type Question } from '../../runtime/host.ts';
import { OwnedList, reaches } from '../../runtime/observable.ts';
import { after } from '../../runtime/signal.ts';
import { oneClickMiniGameResourceContainer } from '../one-click/api.ts';
import type { CasinoBonusData, CasinoBonusViewDto, CasinoIdentifier, ChipsAndInfoModel } from './api.ts';
import { casinoMachine, readCasinoBonusData } from './data.ts';
import type { GameType } from './server.ts';
import { CasinoTable, type tableParts, type TableRules } from './table.ts';

/**
 * `INFO`: the chips are still being collected. `NEWS`: the same, shown by itself because one has come. `GIFT`: the dealer adds
 * some, and what is played follows. `GAME`: at the table.
 */
export interface Visit {
  readonly as: 'INFO' | 'NEWS' | 'GIFT' | 'GAME';
  readonly identifier: CasinoIdentifier;
  readonly data: CasinoBonusData;
  /** To the one-click game that follows. Known when the table has appeared. */
  readonly lendsScene?: () => boolean;
}

/** Without data it reads them, when its turn has come. */
type Wanted = Omit<Visit, 'data'> & { readonly data?: CasinoBonusData | undefined };

/** What others tell a table, and what it tells them. */
export interface TableEvents {
  readonly showInfo: BusEvent<CasinoBonusViewDto>;
  readonly autoShowStart: BusEvent<ChipsAndInfoModel>;
  readonly open: BusEvent<CasinoIdentifier>;
  readonly playAfterMiniGame?: BusEvent<CasinoIdentifier>;
  readonly close: BusEvent<void>;
  readonly additionalChipsShowed: BusEvent<void>;
}

/** Milliseconds: the chip falls into the tray before the table shows it, and the dealer says how many are missing. */
const [trayMs, newsMs] = [1500, 3600];

interface TableGame extends TableRules {
  readonly events: TableEvents;
  /** Rounds until no chip is left, or the player goes. */
  readonly play: (table: CasinoTable) => Promise<'OVER' | 'LEFT'>;
}

/** One visit to a table, from the moment when it has appeared. */
export async function visitTable(
  host: Host,
  view: View<typeof tableParts>,
  { as, identifier, data, lendsScene }: Visit,
  game: TableGame,
): Promise<'OVER' | 'LEFT'> {
  host.own(host.get(Game).sounds.music('Casino/music'));
  host.get(newChips).syncData(Number(identifier.gameId));
  backTaps(host, view.back);
  const table = new CasinoTable(host, view, identifier.gameId, data, game);
  const { events, play } = game;
  if (as === 'INFO' || as === 'NEWS') {
    host.start(() => table.showInfo(as === 'NEWS'));
    const ways = { back: view.back.tapped, reveal: view.reveal.tapped };
    await host.choice(as === 'NEWS' ? { ...ways, touch, seen: after(newsMs) } : ways);
    return 'LEFT';
  }
  if (as === 'GIFT') {
    const { resourceId } = identifier;
    const lent = host.get(oneClickMiniGameResourceContainer);
    if (lendsScene?.()) lent.addResourceHandler({ owner: host, resourceId, holderId: 'FeatureTopMostHolder', resource: view.resource });
    view.back.enabled = false;
    await table.showAdditionalChipsAnim();
    view.back.enabled = true; // a choice of games may wait for another time
    const { open, playAfterMiniGame = open, close } = events;
    const next = host.choice({ open, playAfterMiniGame, close, back: view.back.tapped });
    host.publish(events.additionalChipsShowed);
    const [what] = await next;
    view.back.enabled = false;
    if (what === 'close' || what === 'back') return 'LEFT';
    lent.removeResourceHandler(resourceId);
    if (!(await table.renew())) return 'LEFT'; // the choice may have begun the game
  }
  let outcome: 'OVER' | 'LEFT' = 'LEFT';
  await collectCoins(
    host,
    () => view.total,
    async () => {
      outcome = await play(table);
      return outcome === 'OVER' && table.accumulatedWin;
    },
  );
  return outcome;
}

const listening = perSession(() => new OwnedList<GameType>());
/** From now on this table hears when it is to open. */
export const listens = (host: Host, table: GameType): void => host.get(listening).add(host, table);
/** After a reload the machine may know of a game before the code of its table has come. */
export const untilListening = (host: Host, table: GameType): Promise<unknown> =>
  reaches(host, host.get(listening), (tables) => tables.includes(table));

/** Opens a table when it is told to, one visit at a time. */
export function openOnDemand(host: Host, gameType: GameType, table: Question<Visit, 'OVER' | 'LEFT'>, events: TableEvents) {
  let isOpen = false;
  /** The table that is about to show itself, or does. Whoever wants to see it or to play doesn't wait for that. */
  let news = host.child();
  const show = async (me: Host, one: Visit) => {
    host.publish(Machine.moduleMinigame, { isActive: true });
    try {
      await me.show(table, one);
    } finally {
      host.publish(Machine.moduleMinigame, { isActive: false });
    }
  };
  /** More chips may have come until its turn. */
  const open = async (me: Host, { data: known, ...one }: Wanted) => {
    const { gameId } = one.identifier;
    const reading = covered(me, (reader) => readCasinoBonusData(reader, gameId));
    const data = (await (known ? me.attempt(reading) : reading)) ?? known;
    if (!data) throw new Error(`The server has no chips, game or settings for the table of machine ${gameId}.`);
    const isPlayed = data.casinoBonusBlInfoModel.guid !== '';
    if (one.as === 'GIFT' || (one.as === 'GAME') === isPlayed) await show(me, { ...one, data });
  };
  const visit = async (one: Wanted) => {
    if (isOpen) return; // the open table hears it, too
    isOpen = true;
    news.end();
    try {
      // Whoever taps the tray sees it at once. What the reels have won waits until they rest.
      if (one.identifier.isAsked) await orErrorPopup(host, open(host, one));
      else await interrupt(host, { rank: 'reward', in: ['GAME'] }, (me) => orErrorPopup(me, open(me, one)));
    } finally {
      isOpen = false;
    }
  };
  const showInfo = async ({ identifier, casinoBonusData: data }: CasinoBonusViewDto) => {
    if (isOpen) return;
    isOpen = true;
    news.end();
    await orErrorPopup(host, show(host, { as: 'INFO', identifier, data })).finally(() => (isOpen = false));
  };
  const showNews = () => {
    news.end();
    news = host.child();
    news.start(async (me) => {
      const identifier = await casinoMachine(me);
      await me.delay(trayMs);
      if (identifier) await interrupt(me, { rank: 'news', in: ['GAME'] }, (one) => open(one, { as: 'NEWS', identifier }));
    });
  };
  const play = (identifier: CasinoIdentifier) => visit({ as: 'GAME', identifier });
  host.on(events.showInfo, showInfo);
  host.on(events.autoShowStart, () => isOpen || showNews());
  host.on(events.open, play);
  if (events.playAfterMiniGame) host.on(events.playAfterMiniGame, play);
  listens(host, gameType);
  return { visit };
}
