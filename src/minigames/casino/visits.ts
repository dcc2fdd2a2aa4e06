import { Game } from '../../engine/game/game.ts';
import { collectCoins } from '../../framework/motion/coins.ts';
import { orTellFailure } from '../../framework/popups/busy.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { backTaps, type View } from '../../framework/views/view.ts';
import { Machine } from '../../machine/api.ts';
import type { BusEvent } from '../../runtime/bus.ts';
import { type Host, perSession, type Question } from '../../runtime/host.ts';
import { OwnedList, reaches } from '../../runtime/observable.ts';
import { oneClickMiniGameResourceContainer } from '../one-click/api.ts';
import type { CasinoBonusData, CasinoBonusViewDto, CasinoIdentifier } from './api.ts';
import { readCasinoBonusData } from './data.ts';
import type { GameType } from './server.ts';
import { CasinoTable, type tableParts, type TableRules } from './table.ts';

/** `INFO`: the chips are still being collected. `GIFT`: the dealer adds some, and what is played follows. `GAME`: at the table. */
export interface Visit {
  readonly as: 'INFO' | 'GIFT' | 'GAME';
  readonly identifier: CasinoIdentifier;
  readonly data: CasinoBonusData;
  /** To the one-click game that follows. */
  readonly lendsScene?: boolean;
}

/** What others tell a table, and what it tells them. */
export interface TableEvents {
  readonly showInfo: BusEvent<CasinoBonusViewDto>;
  readonly open: BusEvent<CasinoIdentifier>;
  readonly playAfterMiniGame?: BusEvent<CasinoIdentifier>;
  readonly close: BusEvent<void>;
  readonly additionalChipsShowed: BusEvent<void>;
}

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
  backTaps(host, view.back);
  const table = new CasinoTable(host, view, identifier.gameId, data, game);
  const { events, play } = game;
  if (as === 'INFO') {
    host.start(() => table.showInfo());
    await host.choice({ back: view.back.tapped, reveal: view.reveal.tapped });
    return 'LEFT';
  }
  if (as === 'GIFT') {
    const { resourceId } = identifier;
    const lent = host.get(oneClickMiniGameResourceContainer);
    if (lendsScene) lent.addResourceHandler({ owner: host, resourceId, holderId: 'FeatureTopMostHolder', resource: view.resource });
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
  const show = async (me: Host, one: Visit) => {
    host.publish(Machine.moduleMinigame, { isActive: true });
    try {
      await me.show(table, one);
    } finally {
      host.publish(Machine.moduleMinigame, { isActive: false });
    }
  };
  const visit = async (one: Visit | undefined) => {
    if (isOpen || !one) return;
    isOpen = true;
    try {
      // Whoever taps the tray sees it at once. What the reels have won waits until they rest, and more chips may come meanwhile.
      if (one.as === 'INFO' || one.identifier.isAsked) await orTellFailure(host, show(host, one));
      else
        await interrupt(host, { rank: 'reward', in: ['GAME'] }, async (me) => {
          const data = (await readCasinoBonusData(me, one.identifier.gameId)) ?? one.data;
          if (one.as === 'GIFT' || data.casinoBonusBlInfoModel.guid) await show(me, { ...one, data });
        });
    } finally {
      isOpen = false;
    }
  };
  const open = async (identifier: CasinoIdentifier) => {
    if (isOpen) return; // the open table hears it, too
    const data = await readCasinoBonusData(host, identifier.gameId);
    await visit(data && { as: 'GAME', identifier, data });
  };
  host.on(events.showInfo, ({ identifier, casinoBonusData: data }) => visit({ as: 'INFO', identifier, data }));
  host.on(events.open, open);
  if (events.playAfterMiniGame) host.on(events.playAfterMiniGame, open);
  listens(host, gameType);
  return { visit };
}
