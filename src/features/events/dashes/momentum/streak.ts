import { changePlace } from '../../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { hasFlag } from '../../../../framework/feature.ts';
import { showTip, tooltipItems, tooltipText } from '../../../../framework/toolkit/tooltip.ts';
import { bindImage } from '../../../../framework/views/dynamic-art.ts';
import { rows } from '../../../../framework/views/rows.ts';
import { build, button, counted, holder, label, picture, sceneView, states } from '../../../../framework/views/view.ts';
import type { Host } from '../../../../runtime/host.ts';
import { live, untold, updating } from '../../../../runtime/live.ts';
import { int } from '../../../../runtime/record.ts';
import { orNothing } from '../../../../runtime/server.ts';
import { saved } from '../../../../runtime/settings.ts';
import { shared } from '../../../../runtime/turns.ts';
import { words } from '../../../../runtime/words.ts';
import { skusInBundle } from '../../../../store/bundles/api.ts';
import { collectRewards, faceOf, showRewards } from '../../../../store/rewards/api.ts';
import { FeatureInfo } from '../../../shared/feature-info/api.ts';
import { Treat, TreatNotification, X_TREAT_INFO_TAG } from '../../treat/api.ts';
import { collectSync, Dashes } from '../api.ts';
import { bundlesFeature } from '../server.ts';
import { type Momentum, MomentumServer, type TreatPeriod } from './server.ts';

/** Pictures for each day of the streak, where the operators have some. */
const ASSET_ID = 'dashes_momentum';
const DAY_ASSETS_NAMES = ['day_1', 'day_2', 'day_3', 'day_4', 'day_5', 'day_6', 'day_7'] as const;

const days = ['Day0', 'Day1', 'Day2', 'Day3', 'Day4', 'Day5', 'Day6', 'Day7'] as const;
const StreakView = sceneView('DashesFacelift/Arena/sceneDashStreak.object', {
  line: states('streakLineStates', ...days),
  items: holder('rewardItems'),
  title: label('streakTxt'),
  collect: counted(button('collectBtn')),
  info: counted(button('streakInfoBtn')),
});
const DayView = sceneView('DashesFacelift/Arena/sceneStreakDay.object', {
  look: states('streakDay', 'ahead', 'today', 'taken'),
  open: button('dayBtn'),
  icon: holder('dayIcon'),
  picture: picture('dayPicture', 'fit'),
  caption: label('dayTxt'),
});

const DaySku = sceneView('DashesFacelift/Arena/sceneStreakSku.object', { icon: holder('skuIcon') });

/** What the player saw last: the line runs on from there. */
const Seen = saved({ LATEST_STREAK_PROGRESS: int });

const momentum = live(orNothing(MomentumServer.state), {
  freshUntil: (now) => now?.expiration ?? 0,
  follow: (now, session) => void session.on(TreatNotification, () => now.renew()),
});
/** For whoever wants the arena to open with its streak. */
export const loadStreak = async (host: Host): Promise<unknown> => hasFlag(host, 'xTreat') && host.ask(momentum);
const collect = updating(momentum, MomentumServer.collect, ({ state }) => state ?? untold);

/** A lost streak is for the player to decide about: to go on with it, or to begin anew. */
export async function resetIfNeeded(host: Host, state: Momentum | undefined): Promise<Momentum | undefined> {
  if (!state?.resetProgressionState?.postResetPeriods.length) return state;
  return (await host.ask(Treat.resetProgression)) ? host.wait(host.get(momentum).refresh()) : state;
}

type Day = TreatPeriod & { readonly id: number; readonly look: 'ahead' | 'today' | 'taken' };
const daysOf = ({ treatPeriods, streak, canCollect }: Momentum): Day[] =>
  treatPeriods.map((period) => {
    const isToday = canCollect && period.index === streak + 1;
    return { ...period, id: period.index, look: period.index <= streak ? 'taken' : isToday ? 'today' : 'ahead' };
  });

/** The arena comes first, then the question. */
const DASHES_MISSED_STREAK_PRESHOW_DELAY = 600;

/** In the arena, the treats for coming every day. They stay away where there are none. */
export async function showStreak(host: Host, into: SceneNode): Promise<void> {
  if (!hasFlag(host, 'xTreat')) return;
  const now = await host.ask(momentum);
  if (now?.resetProgressionState) await host.delay(DASHES_MISSED_STREAK_PRESHOW_DELAY);
  const state = await resetIfNeeded(host, now);
  if (!state?.treatPeriods.length) return;
  into.visible = true;
  const [view, seen, collected] = [await build(host, StreakView, into), host.get(Seen), collectSync(host)];
  const shown = rows(host, view.items, DayView, async (item, day: Day, me) => {
    item.look.state = day.look;
    item.caption.text = words(me, 'dashes_streakDay', day.index);
    const assetName = DAY_ASSETS_NAMES[day.index - 1];
    const skus = day.prize.bundle ? await skusInBundle(me, day.prize.bundle, bundlesFeature) : [];
    // The operators' picture of the day stands for all that it brings.
    const hasPicture = assetName !== undefined && (await bindImage(me, { assetId: ASSET_ID, assetName }, item.picture));
    if (hasPicture) item.icon.disposeChildren();
    else await showRewards(me, item.icon, skus, { tile: DaySku });
    changePlace(item.icon, 'all', { columns: skus.length > 2 ? 2 : 1 });
    me.on(
      item.open.tapped,
      () => skus.length > 0 && showTip(me, item.open, [tooltipText(item.caption.text), tooltipItems(skus.map((sku) => faceOf(sku)))]),
    );
  });
  const lineFor = (streak: number) => days[Math.min(Math.max(streak, 0), days.length - 1)]!;
  view.line.state = lineFor(Math.min(seen.LATEST_STREAK_PROGRESS, state.streak));
  host.get(momentum).watch(host, async (now) => {
    await collected(host);
    if (!now) return;
    view.line.state = lineFor(now.streak);
    seen.LATEST_STREAK_PROGRESS = now.streak;
    view.title.text = now.streak > 0 ? words(host, 'dashes_streak', now.streak) : words(host, 'dashes_noStreak');
    view.collect.visible = now.canCollect;
    shown.show(daysOf(now));
  });
  const take = shared(host, async (me) => {
    host.publish(Dashes.collectStarted);
    try {
      await collectRewards(me, view.collect, async (session) => (await session.ask(collect)).rewards, {});
    } finally {
      host.publish(Dashes.collectFinished);
    }
  });
  host.on(view.collect.tapped, () => take());
  host.on(view.info.tapped, () =>
    host.ask(FeatureInfo.open, {
      skinId: X_TREAT_INFO_TAG,
      title: words(host, 'dashes_noStreak'),
      staticAssetsTag: X_TREAT_INFO_TAG,
      dynamicAssetTag: ASSET_ID,
      assetsFilter: 'info_page',
    }),
  );
}
