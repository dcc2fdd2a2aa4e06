import { Game } from '../../engine/game/game.ts';
import { changePlace } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { hasFlag } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { showTip } from '../../framework/toolkit/tooltip.ts';
import { bindImage } from '../../framework/views/dynamic-art.ts';
import { showBadge, showTimeLeft } from '../../framework/views/kit-views.ts';
import { showMoving } from '../../framework/views/nodes.ts';
import { rows } from '../../framework/views/rows.ts';
import { button, fetchAssets, holder, label, picture, sceneView, type ViewOf } from '../../framework/views/view.ts';
import { clock, roughTimeWithSeconds } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Observable, stateSwitch } from '../../runtime/observable.ts';
import { int } from '../../runtime/record.ts';
import { logEvent } from '../../runtime/server.ts';
import { saved } from '../../runtime/settings.ts';
import type { SyncContext } from '../../runtime/turns.ts';
import { words } from '../../runtime/words.ts';
import { uiConfiguration } from '../ui-configuration/configuration.ts';
import { arrangeIcons, type FeatureIcon, passesSegmentFilter } from '../ui-configuration/feature-icons.ts';
import { type BarIcon, barIcons, iconsOfferedTogether } from './bar-icon.ts';

const log = logger('FeatureIconEventHandlerController', Category.FEATURE);

/** More icons stand in two lines on an upright screen. More than two lines would be too small to read: they take turns behind a button. */
const mostInLine = 6;
const upperHalf = (all: readonly unknown[]): number => Math.ceil(all.length / 2);
/** The first half stands in the upper line, the second below it. The layout fills one column after the other. */
function inTwoLines<T>(all: readonly T[]): T[] {
  const half = upperHalf(all);
  return all.slice(0, half).flatMap((one, i) => [one, ...all.slice(half + i, half + i + 1)]);
}
/** Units from one icon to the middle between it and the next: a lower line with one icon less stands in the middle, too. */
const halfWay = 69;
function mostBesideBonus(screenWidth: number): number {
  const [besideIcons, icon] = [200, 88]; // units: half of the bonus with the screen's edge, and what an icon needs at least
  return Math.min(7, Math.max(4, Math.floor((screenWidth / 2 - besideIcons) / icon)));
}

/** Time and name of an icon take turns, on all icons at once. */
const captionMs = 3000;
const isTimeSeen = () => Math.floor(clock.now() / captionMs) % 3 < 2;

/** The icons of one side, and the button behind which others wait. */
type Shown = { readonly id: FeatureIcon; readonly offered: BarIcon } | { readonly id: 'MORE' };
const more = { id: 'MORE' } as const;

/** Which of them are shown after so many taps on "more". */
function pageOf<T>(all: readonly T[], most: number, turns: number): readonly T[] {
  if (all.length <= most) return all;
  const size = most - 1;
  const page = turns % Math.ceil(all.length / size);
  const from = Math.min(page * size, all.length - size); // the last page is full, too, so that "more" stays under the finger
  return all.slice(from, from + size);
}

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
  showMoving(view.loading, true);
  const haveCome = await fetchAssets(host, assets);
  showMoving(view.loading, false);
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
  const betweenUpper = new Observable<ReadonlySet<string>>(new Set());
  const side = (into: SceneNode) => {
    const sceneOf = ({ id }: Shown) => (id === 'REWARDS' ? RewardsIconView : IconView);
    const shown = rows(host, into, sceneOf, (view, item: Shown, row) => {
      showMoving(view.loading, false);
      if (item.id === 'MORE') {
        for (const node of [view.lock, view.isNew, view.badge]) node.visible = false;
        view.picture.picture = 'BottomBar2023/more';
        view.caption.text = words(row, 'bar_more');
        return undefined;
      }
      const { id, offered } = item;
      views.set(id, view);
      betweenUpper.watch(row, (ids) => changePlace(view.open, 'upright', { offset: [ids.has(id) ? halfWay : 0, 0] }));
      if (offered.nodeId) view.open.id = offered.nodeId;
      return stateSwitch(row, offered.state, (me, { badge, isNew = false, locked, until, picture = offered.picture }) => {
        const isOpen = locked === undefined;
        view.lock.visible = !isOpen;
        view.picture.node.alpha = isOpen ? 1 : 0.6;
        view.isNew.visible = isOpen && isNew;
        showBadge(view.badge, isOpen && !isNew && badge);
        if (until === undefined) view.caption.text = words(me, offered.caption);
        else showTimeLeft(me, view.caption, until, (left) => (isTimeSeen() ? roughTimeWithSeconds(left) : words(me, offered.caption)));
        if (id === 'NEWS_FEED' && badge) me.start(() => remindOfNews(me, view.open, isBarFree));
        return bindImage(me, picture, view.picture);
      });
    });
    const turns = new Observable(0);
    host.on(shown.tapped, ([, item]) => (item.id === 'MORE' ? void turns.value++ : doIconAction(host, item.offered, views.get(item.id)!)));
    return { turns, show: (items: readonly Shown[]) => shown.show(items) };
  };
  const shown = { left: side(sides.left), right: side(sides.right) };
  const screen = host.get(Screen);

  function show(all: readonly BarIcon[]): void {
    const offeredAs = (id: FeatureIcon) => all.find(({ icon }) => icon === id);
    const passes = (id: FeatureIcon) => offeredAs(id) !== undefined && passesSegmentFilter((flag) => hasFlag(host, flag), id);
    const beside = arrangeIcons(configuration?.bottomPanelSettings, passes);
    // Upright, they stand below the bonus, and share the whole width.
    const places = screen.isUpright ? { left: [...beside.left, ...beside.right], right: [] } : beside;
    const most = screen.isUpright ? 2 * mostInLine : mostBesideBonus(host.get(Game).screen.width);
    const hasTwoLines = screen.isUpright && places.left.length > mostInLine;
    for (const name of ['left', 'right'] as const) {
      const items = places[name].map((id): Shown => ({ id, offered: offeredAs(id)! }));
      const page = pageOf(items, most, shown[name].turns.value);
      const inOrder = page.length < items.length ? [...page, more] : page;
      if (name === 'left')
        betweenUpper.value = new Set(hasTwoLines && inOrder.length % 2 > 0 ? inOrder.slice(upperHalf(inOrder)).map(({ id }) => id) : []);
      shown[name].show(hasTwoLines ? inTwoLines(inOrder) : inOrder);
      changePlace(sides[name], 'upright', { columns: hasTwoLines ? 2 : 1 });
    }
  }
  const icons = host.get(barIcons);
  // Features start one after the other, and an icon must not move while a finger comes near.
  await iconsOfferedTogether(host);
  icons.watch(host, show);
  const showAgain = () => show(icons.value);
  host.on(host.get(Game).resized, showAgain);
  for (const { turns } of Object.values(shown)) host.on(turns.changed, showAgain);
}
