import { changePlace } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { hasFlag } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { showTip } from '../../framework/toolkit/tooltip.ts';
import { bindImage } from '../../framework/views/dynamic-art.ts';
import { showBadge } from '../../framework/views/kit-views.ts';
import { rows } from '../../framework/views/rows.ts';
import { button, fetchAssets, holder, label, picture, sceneView, type ViewOf } from '../../framework/views/view.ts';
import { countdown, roughTime } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { stateSwitch } from '../../runtime/observable.ts';
import { int } from '../../runtime/record.ts';
import { logEvent } from '../../runtime/server.ts';
import { saved } from '../../runtime/settings.ts';
import type { SyncContext } from '../../runtime/turns.ts';
import { words } from '../../runtime/words.ts';
import { uiConfiguration } from '../ui-configuration/configuration.ts';
import { arrangeIcons, type FeatureIcon, passesSegmentFilter } from '../ui-configuration/feature-icons.ts';
import { type BarIcon, barIcons } from './bar-icon.ts';

const log = logger('FeatureIconEventHandlerController', Category.FEATURE);

/** More icons stand in two lines on an upright screen. */
const mostInLine = 6;

const parts = {
  open: button('iconBtn'),
  picture: picture('iconPicture', 'fit'),
  caption: label('iconTxt'),
  badge: holder('iconBadge'),
  isNew: holder('iconNew'),
  lock: holder('iconLock'),
  loading: holder('iconLoading'),
};
const IconView = sceneView('BottomBar2023/Icons/sceneFeatureIcon.object', parts);
const RewardsIconView = sceneView('BottomBar/Icons/sceneRewardsIcon.object', parts);
type View = ViewOf<typeof IconView>;

const assetTags: Partial<Record<FeatureIcon, string>> = { SNAKES_AND_LADDERS: 'snakes_all' };

/** Answers whether the feature's assets are there. Its icon shows that they are on their way. */
async function checkResources(host: Host, { icon, assets = assetTags[icon] }: BarIcon, view: View): Promise<boolean> {
  if (!assets) return true;
  view.loading.visible = true;
  const haveCome = await fetchAssets(host, assets);
  view.loading.visible = false;
  return haveCome;
}

async function doIconAction(host: Host, icon: BarIcon, view: View): Promise<void> {
  const { locked } = icon.state.value;
  if (locked !== undefined) return host.start((me) => showTip(me, view.open, locked));
  logEvent(host, 'BOTTOM_BAR_ICON_CLICKED', { feature_icon: icon.icon });
  // What a tap begins belongs to the feature: the icon may go because of it.
  if (await checkResources(host, icon, view)) await icon.owner.run(async (me) => icon.open(me.at(host.place), view.open));
}

const NewsFeedReminder = saved({ 'NewsFeed.ReminderAppearanceNumber': int });

/** Points a player to their first news, once. */
async function remindOfNews(host: Host, node: SceneNode, isBarFree: SyncContext): Promise<void> {
  const reminder = host.get(NewsFeedReminder);
  if (reminder['NewsFeed.ReminderAppearanceNumber'] >= 1) return;
  await isBarFree(host);
  await interrupt(host, { rank: 'news', in: ['LOBBY'] }, (me) => {
    reminder['NewsFeed.ReminderAppearanceNumber']++;
    return showTip(me, node, words(me, 'bar_news_reminder'), 4000);
  });
}

/** The icons of features on both sides of the bonus, where the server's configuration puts them. */
export async function featureIcons(host: Host, sides: Record<'left' | 'right', SceneNode>, isBarFree: SyncContext): Promise<void> {
  log.debug('Init FeatureIconEventHandlerController');
  const configuration = await host.attempt(host.ask(uiConfiguration));
  if (host.ended) return;
  const views = new Map<FeatureIcon, View>();
  const side = (into: SceneNode) => {
    const sceneOf = ({ id }: { id: FeatureIcon; offered: BarIcon }) => (id === 'REWARDS' ? RewardsIconView : IconView);
    const shown = rows(host, into, sceneOf, (view, { id, offered }, row) => {
      views.set(id, view);
      view.loading.visible = false;
      if (offered.nodeId) view.picture.node.id = offered.nodeId;
      stateSwitch(row, offered.state, (me, { badge, isNew = false, locked, until, picture = offered.picture }) => {
        const isOpen = locked === undefined;
        view.lock.visible = !isOpen;
        view.picture.node.alpha = isOpen ? 1 : 0.6;
        view.isNew.visible = isOpen && isNew;
        showBadge(view.badge, isOpen && !isNew && badge);
        if (until === undefined) view.caption.text = words(me, offered.caption);
        else countdown(me, { to: () => until, tick: (left) => (view.caption.text = roughTime(left, true)) });
        if (id === 'NEWS_FEED' && badge) me.start(() => remindOfNews(me, view.open, isBarFree));
        return bindImage(me, picture, view.picture);
      });
    });
    host.on(shown.tapped, ([, { id, offered }]) => doIconAction(host, offered, views.get(id)!));
    return shown;
  };
  const shown = { left: side(sides.left), right: side(sides.right) };

  host.get(barIcons).watch(host, (all) => {
    const offeredAs = (id: FeatureIcon) => all.find(({ icon }) => icon === id);
    const passes = (id: FeatureIcon) => offeredAs(id) !== undefined && passesSegmentFilter((flag) => hasFlag(host, flag), id);
    const places = arrangeIcons(configuration?.bottomPanelSettings, passes);
    const columns = places.left.length + places.right.length > mostInLine ? 2 : 1;
    for (const name of ['left', 'right'] as const) {
      shown[name].show(places[name].map((id) => ({ id, offered: offeredAs(id)! })));
      changePlace(sides[name], 'upright', { columns });
    }
  });
}
