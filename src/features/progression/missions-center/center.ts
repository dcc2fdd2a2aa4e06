/*
 * Shows the missions that features have put into missionsItems, as a short panel in the hall and
 * as a full list in a popup. Both order them by inOrder and draw rows with showItem, and both
 * redraw when the items change. Checking a mission in the popup first ends it with that item, and
 * openCenter then follows the item's checkIt. The popup also runs a tutorial, whose tooltips are
 * asked for over the bus and answered by explain.
 */
import { Game } from '../../../engine/game/game.ts';
import type { ListNode } from '../../../engine/input/list.ts';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { sessionVisit } from '../../../framework/screen/session-visit.ts';
import { tipRooms } from '../../../framework/toolkit/tip-position.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { bindImage, bindText } from '../../../framework/views/dynamic-art.ts';
import { showTimeLeft } from '../../../framework/views/kit-views.ts';
import { holds, isSeen, liesIn, middleOf } from '../../../framework/views/nodes.ts';
import { rows } from '../../../framework/views/rows.ts';
import {
  build,
  button,
  closes,
  counted,
  holder,
  label,
  list,
  picture,
  progress,
  sceneView,
  states,
  type View,
} from '../../../framework/views/view.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { roughTime } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { wholePercent } from '../../../runtime/numbers.ts';
import { Observable, reaches } from '../../../runtime/observable.ts';
import { Signal } from '../../../runtime/signal.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureIntroduction } from '../../shared/feature-info/api.ts';
import { challengesTooltipSteps, Tutorials } from '../../shared/tutorial/api.ts';
import { type MissionsItem, missionsItems } from './api.ts';

const parts = {
  ready: holder('missionReady'),
  background: picture('backgroundHolder'),
  prize: picture('prizeHolder', 'fit'),
  title: label('titleTxt'),
  description: label('descriptionTxt'),
  progress: holder('progressHolder'),
  bar: progress('missionProgress'),
  percent: label('missionProgressTxt'),
  timer: label('timerTxt'),
  checkIt: counted(button('checkItBtn')),
};
const SmallItem = sceneView('MissionsCenter/Panel/sceneItem.object', parts);
/**
 * A row has either the standard parts or a feature's own view in it, and the popup switches
 * between the two holders.
 */
const Item = sceneView('MissionsCenter/Missions/sceneItem.object', {
  ...parts,
  standard: holder('standardView'),
  own: holder('ownView'),
});

/**
 * The panel passes item.widget as the picture; where that is undefined, the default takes the
 * prize instead.
 */
function showItem(host: Host, view: View<typeof parts>, item: MissionsItem, picture = item.prize): void {
  const { progress: share, until } = item;
  const { translate } = host.get(Game).content;
  for (const name of ['title', 'description'] as const)
    host.start((me) => bindText(me, item[name], (text) => (view[name].text = translate(text))));
  host.start((me) => bindImage(me, picture, view.prize));
  if (item.background) host.start((me) => bindImage(me, item.background!, view.background));
  view.ready.visible = Boolean(item.isReady);
  // A share of 0 still shows an empty bar; only a missing one hides it.
  view.progress.visible = share !== undefined;
  view.bar.value = share ?? 0;
  view.percent.text = `${wholePercent(share ?? 0)}%`;
  view.timer.text = '';
  if (until !== undefined) showTimeLeft(host, view.timer, until, roughTime);
}

const Panel = sceneView('MissionsCenter/Panel/scenePanel@.object', {
  items: holder('panelItems'),
  more: states('moreMissions', 'one', 'two', 'three'),
  seeAll: counted(button('seeAllBtn')),
});

/** Prizes first, then what ends soonest. */
export const inOrder = (items: readonly MissionsItem[]): readonly MissionsItem[] => {
  // Ready ones rank 0 and those without an end come last: an end at 500, a ready one and one with
  // no end are shown as ready, 500, no end. Two without an end subtract to 0 and keep their order,
  // where Infinity would give NaN.
  const rank = ({ isReady, until = Number.MAX_VALUE }: MissionsItem) => (isReady ? 0 : until);
  return items.toSorted((a, b) => rank(a) - rank(b));
};

/** The most urgent missions, between the machines. */
export async function hallPanel(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, Panel, into);
  const [game, all] = [host.get(Game), host.get(missionsItems)];
  const shown = rows(host, view.items, SmallItem, (row, item: MissionsItem, me) => showItem(me, row, item, item.widget));
  const show = (items: readonly MissionsItem[]) => {
    const isUpright = game.screen.width < game.screen.height;
    // An upright screen has room for two rows, a wide one for three.
    shown.show(inOrder(items).slice(0, isUpright ? 2 : 3));
    // On a wide screen one or two items pick their own state, and three or more fall through to
    // 'three'. An upright screen uses 'three' whatever the count.
    view.more.state = (isUpright ? undefined : (['one', 'two'] as const)[items.length - 1]) ?? 'three';
  };
  // Watching calls show at once with the present items, so the panel needs no first call of its
  // own.
  all.watch(host, show);
  // Turning the screen changes how many rows fit, though the items are the same.
  host.on(game.resized, () => show(all.all));
  host.on(shown.tapped, ([, item]) => item.checkIt(host));
  host.on(view.seeAll.tapped, () => openCenter(host));
}

export const tutorialType = 'missions-center';
/** What the three tooltips stand at, in their order. */
const explained = ['progressHolder', 'prizeHolder', 'checkItBtn'];

/** The first in sight. Where no mission in sight has one, as some have no bar, the list goes on to the next that does. */
function findPart(missions: ListNode, part: string): SceneNode | undefined {
  // Hidden nodes are left out, such as the progress holder of a mission without a bar.
  const all = missions.all(SceneNode).filter((node) => node.id === part && isSeen(node));
  const inSight = all.find((node) => holds(missions, middleOf(node)));
  if (inSight || !all[0]) return inSight;
  // Brings the middle of the part to half the list's height. With a scroll of 100, a middle at 700
  // and a height of 600, the list goes to 500.
  missions.scrollTo(missions.scroll + missions.fromScreen(middleOf(all[0])).y - missions.height / 2);
  return all[0];
}

/** What a tooltip beside one of them would cover by half. */
const wordsAndButtons = new Set(['titleTxt', 'descriptionTxt', 'progressHolder', 'timerTxt', 'checkItBtn']);
function clearAround(host: Host, missions: ListNode, part: SceneNode): void {
  const row = missions.all(SceneNode).find((node) => node.id === 'standardView' && liesIn(node, part));
  const others = row?.all(SceneNode).filter((node) => wordsAndButtons.has(node.id) && node !== part) ?? [];
  for (const node of others) node.alpha = 0;
  // The words come back when this host ends, so the caller must give one that lives only as long
  // as the tooltip.
  host.own(() => others.forEach((node) => (node.alpha = 1)));
}

/** Shows the tooltip that the tutorial asks for, and says when the player has read it. */
async function explain(host: Host, missions: ListNode, position: number): Promise<void> {
  const part = findPart(missions, explained[position - 1]!);
  // Today's missions may have no bar to speak of.
  if (part)
    await host.run(async (me) => {
      // Runs in a host of its own, which gives the row its words back before the next step is
      // asked for.
      clearAround(me, missions, part);
      await showTip(me, part, words(me, `missions_tip_${position}`));
    });
  // Published even where no part was found, or the tutorial would wait for a tooltip that never
  // came.
  host.publish(Tutorials.challengesTooltipClaimed);
}

const OnboardingMask = sceneView('MissionsCenter/Onboarding/sceneMask@.object', { maskNode: holder('maskNode') });
const film = { assetId: 'missions_center_onboarding', assetName: 'video' } as const;

/** The operators' film, if they have one. */
async function showFilm(host: Host): Promise<void> {
  const asset = await host.ask(dynamicAsset(film.assetId));
  // Without an asset, or without a video in it, the tutorial goes straight on to its first text.
  if (asset?.names.includes(film.assetName)) await host.ask(FeatureIntroduction.showVideo, { autoplay: true, asset: film });
}
const onboarding = (host: Host): Promise<boolean> =>
  tutorial(host, tutorialType, 'Local', [
    {
      text: words(host, 'missions_tutorial'),
      mask: { scene: OnboardingMask, over: ['missions'] },
      keepFade: false,
      beforeActivate: showFilm,
    },
    ...challengesTooltipSteps,
  ]);

const Missions = popup(
  'MissionsCenter/Missions/sceneMissions@.object',
  { close: counted(closes('closeBtn', 'CLOSE')), missions: list('missions'), lookout: holder('lookout') },
  async (view, _: void, host) => {
    const hasRows = new Observable(false);
    // Taps on a standard row's button and calls from a feature's own view both end up here, and
    // the first of them is the popup's result.
    const checked = new Signal<MissionsItem>();
    Object.assign(view.missions, { snap: 'edge', leastSeen: 80 } as const); // no slices of missions at the upper edge
    const shown = rows(host, view.missions, Item, (row, item: MissionsItem, me) => {
      hasRows.value = true;
      row.standard.visible = !item.view;
      if (item.view) return item.view(me, row.own, () => checked.emit(item));
      return showItem(me, row, item);
    });
    host.on(shown.tapped, ([, item]) => checked.emit(item));
    host.get(missionsItems).watch(host, (items) => {
      shown.show(inOrder(items));
      view.lookout.visible = items.length < 3;
    });
    host.get(tipRooms).add(host, { root: view.missions, isColumn: () => true }); // above and below stand other missions
    // Listens before the onboarding below starts, as the steps of that ask for tooltips through
    // this event.
    host.on(Tutorials.showChallengesTooltip, (position) => explain(host, view.missions, position));
    // Started beside the popup and not awaited, so an empty list, which never draws a row, still
    // leaves the popup usable.
    host.start(async (me) => {
      await reaches(me, hasRows, (has) => has); // its tooltips stand at the parts of a row
      await onboarding(me);
    });
    return host.next(checked);
  },
);

/** Shows all missions, and goes where the player checks one. */
export const openCenter = sessionVisit(async (host) => {
  const chosen = await host.show(Missions);
  // The close button gives the string 'CLOSE', and only a mission is an object. Its checkIt runs
  // on the visit's host, after the popup has given its result.
  if (typeof chosen === 'object') await chosen.checkIt(host);
});
