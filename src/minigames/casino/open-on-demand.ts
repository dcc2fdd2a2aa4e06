import { covered } from '../../framework/popups/waiting.ts';
import { interrupt, type Rank } from '../../framework/screen/interrupt.ts';
import { opened } from '../../framework/screen/outlets.ts';
import { orErrorPopup } from '../../framework/toolkit/popups.ts';
import { Machines, MachineGameOutlet } from '../../machine/api.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { OwnedList, reaches } from '../../runtime/observable.ts';
import { inTime } from '../../runtime/too-long.ts';
import type { CasinoBonusData, CasinoIdentifier } from './api.ts';
import { casinoMachine, readCasinoBonusData } from './data.ts';
import type { GameType } from './server.ts';
import type { CasinoTableView, TableEvents, Visit } from './visit.ts';

const listening = perSession(() => new OwnedList<GameType>());
/** From now on this table hears when it is to open. */
export const listens = (host: Host, table: GameType): void => host.get(listening).add(host, table);
/** Milliseconds: code that has not come by then may never do, and nobody should wait for it below a cover. */
const tableMs = 10_000;
/** After a reload the machine may know of a game before the code of its table has come. */
export const untilListening = (host: Host, table: GameType): Promise<unknown> =>
  reaches(host, host.get(listening), (tables) => tables.includes(table));
/** For a table that is about to open. */
export const hasTable = (host: Host, table: GameType): Promise<unknown> =>
  inTime(untilListening(host, table), tableMs, `The table ${table} has not come`);

/** Without data it reads them, when its turn has come. */
type Wanted = Omit<Visit, 'data'> & { readonly data?: CasinoBonusData | undefined };

/** Milliseconds: the chip falls into the tray before the table shows it. */
const trayMs = 1500;

/** Opens a table when it is told to, one visit at a time: in the screen of the machine whose own it is, and elsewhere as a popup. */
export function openOnDemand(host: Host, gameType: GameType, table: CasinoTableView, events: TableEvents) {
  let isOpen = false;
  /** The table that is about to show itself, or does. Whoever wants to see it or to play doesn't wait for that. */
  let news = host.child();
  const findRoom = async (me: Host) => ((await casinoMachine(me))?.gameType === gameType ? opened(me, MachineGameOutlet) : undefined);
  const show = async (me: Host, one: Visit) => {
    const room = await findRoom(me);
    host.publish(Machines.moduleMinigame, { isActive: true, isInRoom: room !== undefined });
    try {
      await (room ? table.showIn(me, room, one) : me.show(table.popup, one));
    } finally {
      host.publish(Machines.moduleMinigame, { isActive: false });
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
  const openWhenFree = async (me: Host, rank: Rank, one: Wanted) =>
    interrupt(me, { rank, in: ['GAME'], isInRoom: (await findRoom(me)) !== undefined }, (now) => open(now, one));
  /** An open table hears, too, what would open another one. */
  const unlessOpen = async (opens: () => Promise<unknown>) => {
    if (isOpen) return;
    isOpen = true;
    news.end();
    await orErrorPopup(host, opens()).finally(() => (isOpen = false));
  };
  /** Whoever taps the tray sees it at once. What the reels have won waits until they rest. */
  const visit = (one: Wanted) => unlessOpen(() => (one.identifier.isAsked ? open(host, one) : openWhenFree(host, 'reward', one)));
  const showNews = () => {
    news.end();
    news = host.child();
    news.start(async (me) => {
      const identifier = await casinoMachine(me);
      await me.delay(trayMs);
      if (identifier) await openWhenFree(me, 'news', { as: 'NEWS', identifier });
    });
  };
  const play = (identifier: CasinoIdentifier) => visit({ as: 'GAME', identifier });
  host.on(events.showInfo, ({ identifier, casinoBonusData: data }) => unlessOpen(() => show(host, { as: 'INFO', identifier, data })));
  host.on(events.autoShowStart, () => isOpen || showNews());
  host.on(events.open, play);
  if (events.playAfterMiniGame) host.on(events.playAfterMiniGame, play);
  listens(host, gameType);
  return { visit };
}
