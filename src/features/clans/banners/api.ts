import type { SceneNode } from '../../../engine/nodes/node.ts';
import { type Flow, type Host, perSession } from '../../../runtime/host.ts';
import { OwnedList } from '../../../runtime/observable.ts';
import type { ClanVisit } from '../clans/api.ts';

/** One of the banners that take turns on the clan's card. `inAppBanner` makes one of a message. */
export interface Banner {
  readonly featureId: string;
  readonly dataModel: unknown;
  /** So long it stays before the next one comes. */
  readonly displayingTimeMs: number;
  /** Builds its content; the host lives while it is shown. */
  readonly show: (host: Host, into: SceneNode) => unknown;
  readonly clicked?: (host: Host) => unknown;
}

/** Nothing while the feature has nothing to show in this clan. Whoever has to ask a server for that may take their time. */
export type BannerSource = (host: Host, visit: ClanVisit) => Banner | undefined | Promise<Banner | undefined>;
export const bannerSources = perSession(() => new OwnedList<BannerSource>());

/** `always: [clanBanner((host, visit) => ({ featureId: 'Regatta', displayingTimeMs: 6000, … }))]` */
export const clanBanner =
  (source: BannerSource): Flow =>
  (owner) =>
    owner.get(bannerSources).add(owner, source);
