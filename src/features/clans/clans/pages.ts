/** The pages of the clan's popup. Each belongs to a feature, which may stand in a folder beside this one. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { outlet } from '../../../framework/screen/outlets.ts';
import { type Flow, type Host, perSession } from '../../../runtime/host.ts';
import type { Live } from '../../../runtime/live.ts';
import { OwnedList, type Watchable } from '../../../runtime/observable.ts';
import type { ClanNavigationType } from './assets.ts';
import type { ClanLobbyModel } from './lobby.ts';
import type { ClanFlowResult } from './records.ts';
import type { ClanUserRole } from './server.ts';

/** Why the popup has opened. */
export type ClanLobbyOpeningSource = 'LOBBY' | 'WIDGET' | 'SEARCH' | 'LINK' | 'QUICK_JOIN_TO_ANOTHER_CLAN';

/** One opening of the popup, as its pages know it. */
export interface ClanVisit {
  readonly clanId: string;
  /** Of the player in this clan, as it is now: they may be made its captain meanwhile. */
  readonly role: ClanUserRole;
  readonly openingSource: ClanLobbyOpeningSource;
  readonly activationSource: string;
  /** The clan as the server has last told it. */
  readonly lobby: Live<ClanLobbyModel>;
  openPage(id: string): void;
  /** Dims all of the popup but a node, until `me` ends. */
  highlight(me: Host, node: SceneNode): Promise<unknown>;
  /** Closes the popup. */
  close(result: ClanFlowResult): void;
}

/** The clans that are open now, one above the other. */
export const openVisits = perSession(() => new OwnedList<ClanVisit>());

/** Clans that the player has opened as a member since they logged in. */
export const visitedClans = perSession(() => new Set<string>());

export interface ClanPage {
  /** One that the server's navigation bar names, or a name of your own, such as "Rewards". */
  readonly id: ClanNavigationType | (string & {});
  /** A text's key, and a picture. */
  readonly caption: string;
  readonly icon: string;
  /** A small round button beside the tabs. */
  readonly isMark?: boolean;
  /** Guests of a clan see it, too. */
  readonly forGuests?: boolean;
  /** Among the tabs, for a page that the server's bar doesn't name: those have 0, 1, 2 … */
  readonly position?: number;
  /** How much waits there, or only that something does. */
  readonly badge?: Watchable<number | boolean>;
  /**
   * Fills the page; it is 600 × 530 lying, 660 × 530 on a narrow screen and 680 × 730 upright, so let it stretch. Its host
   * ends when the player leaves it. An answer leads away: 'ERROR' and 'BACK_TO_PREVIOUS_SCREEN' to the first page, 'LEFT'
   * and the like out of the popup.
   */
  readonly open?: (host: Host, into: SceneNode, visit: ClanVisit) => Promise<ClanFlowResult | void>;
  /** Instead of a page: something that happens above the one that is open. */
  readonly act?: (host: Host, visit: ClanVisit) => Promise<ClanFlowResult | void>;
}
export const clanPages = perSession(() => new OwnedList<ClanPage>());

/** `always: [clanPage({ id: 'WALL', caption: 'clans_page_WALL', icon: 'Clans/Navigation/WALL', open: wallPage })]` */
export const clanPage =
  (page: ClanPage): Flow =>
  (owner) =>
    owner.get(clanPages).add(owner, page);

/** On the clan's card, 260 × 152 lying and 250 × 140 upright: the chest that all of them fill. `visit.close('CLAN_CHEST_OFFER_BOUGHT')` once its offer is bought. */
export const ClanChestOutlet = outlet<ClanVisit>('clanChest');
/** Above that, 260 × 56 and upright 340 × 60, for banners that take turns. */
export const ClanBannersOutlet = outlet<ClanVisit>('clanBanners');
/** 72 × 72 on the crest. */
export const ClanRankOutlet = outlet<ClanVisit>('clanRank');
/** For what happens when members come into their clan; the node is the whole card. */
export const ClanArrivalOutlet = outlet<ClanVisit>('clanArrival');
/** Above the list of members while it counts badges, for a hint about them. */
export const ClanLeaderboardOutlet = outlet<ClanVisit>('clanLeaderboard');
