import { newChips } from '../../bonus/chips/api.ts';
import { oneClickMiniGameResourceContainer } from '../../bonus/one-click/api.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { showPurse } from '../../framework/motion/coins.ts';
import { arrive, leave, playMusic } from '../../framework/motion/motion.ts';
import { popup } from '../../framework/popups/popup.ts';
import { Veil } from '../../framework/popups/veil.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { holdNotices } from '../../framework/screen/hold-notices.ts';
import { opened } from '../../framework/screen/outlets.ts';
import { backTaps, loadView, sceneView, touch, type View } from '../../framework/views/view.ts';
import { MachineTopSlot } from '../../machine/api.ts';
import type { BusEvent } from '../../runtime/bus.ts';
import { type Host, IFrames, type Question } from '../../runtime/host.ts';
import { after } from '../../runtime/signal.ts';
import type { CasinoBonusData, CasinoBonusViewDto, CasinoIdentifier, ChipsAndInfoModel } from './api.ts';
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

/** What others tell a table, and what it tells them. */
export interface TableEvents {
  readonly showInfo: BusEvent<CasinoBonusViewDto>;
  readonly autoShowStart: BusEvent<ChipsAndInfoModel>;
  readonly open: BusEvent<CasinoIdentifier>;
  readonly playAfterMiniGame?: BusEvent<CasinoIdentifier>;
  readonly close: BusEvent<void>;
  readonly additionalChipsShowed: BusEvent<void>;
}

/** Milliseconds: for the dealer to say how many chips are missing. */
const newsMs = 3600;

interface TableGame extends TableRules {
  readonly events: TableEvents;
  /** Rounds until no chip is left, or the player goes. */
  readonly play: (table: CasinoTable) => Promise<'OVER' | 'LEFT'>;
}

/** One visit to a table, from the moment when it has appeared. */
async function visitTable(
  host: Host,
  view: View<typeof tableParts>,
  { as, identifier, data, lendsScene }: Visit,
  game: TableGame,
): Promise<'OVER' | 'LEFT'> {
  playMusic(host, 'Casino/music');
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
  return play(table);
}

/** The same table in two places. */
export interface CasinoTableView {
  readonly popup: Question<Visit, unknown>;
  /** In the screen of a machine, whose bar shows the player's coins. */
  readonly showIn: (host: Host, room: SceneNode, visit: Visit) => Promise<unknown>;
}

export function casinoTable<N extends typeof tableParts>(path: string, parts: N, gameOf: (view: View<N>) => TableGame): CasinoTableView {
  const scene = sceneView(path, parts);
  const common = (view: View<N>) => view as View<typeof tableParts>;
  return {
    popup: popup(
      path,
      parts,
      (view, visit: Visit, host) => {
        showPurse(host, common(view));
        return visitTable(host, common(view), visit, gameOf(view));
      },
      { showing: 'empty' },
    ),
    showIn: (host, room, visit) =>
      host.run(async (me) => {
        const loaded = await covered(me, () => loadView(me, scene));
        if (!loaded) return;
        const { root, view } = loaded;
        const { purse, back } = common(view);
        purse.parent!.visible = false;
        const veil = me.own(new Veil(room.game)); // or fingers would reach the reels
        room.add(veil);
        holdNotices(me);
        room.add(root);
        followBackButton(me, back);
        me.start((one) => one.animate(arrive(root)));
        await visitTable(me, common(view), visit, gameOf(view));
        await me.animate(leave(root));
      }),
  };
}

/** The machine's bar leads away from the table, too: only when the player may go. */
function followBackButton(host: Host, back: SceneNode): void {
  const bar = opened(host, MachineTopSlot);
  if (!bar) return;
  host.on(host.get(IFrames), () => void (bar.enabled = back.enabled));
  host.own(() => void (bar.enabled = true));
}
