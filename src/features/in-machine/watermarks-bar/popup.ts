import { popup } from '../../../framework/popups/popup.ts';
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { closes, holder, label, list, picture, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { plural, words } from '../../../runtime/words.ts';
import type { DashPointsMilestone } from '../../../store/dash-points/api.ts';
import { showReward } from '../../../store/rewards/api.ts';
import { FeatureInfo, infoPages } from '../../shared/feature-info/api.ts';
import type { WatermarksBarModel } from './model.ts';
import { watermarksPass } from './server.ts';

const Milestone = sceneView('WatermarksBar/sceneMilestoneItem.object', {
  look: states('milestoneItem', 'ahead', 'reached'),
  points: label('milestoneTxt'),
  icon: holder('milestoneIcon'),
  caption: label('rewardTxt'),
});

type Row = DashPointsMilestone & { readonly id: number };

const MilestonesPopup = popup(
  'WatermarksBar/scenePopup@.object',
  {
    ...timerParts,
    title: picture('titleImage', 'fit'),
    titleText: label('titleTxt'),
    season: picture('seasonalTheme', 'fit'),
    background: picture('backgroundImage', 'pan'),
    milestones: list('milestones'),
    points: label('pointsTxt'),
    close: closes('closeBtn', 'CLOSE'),
  },
  async (view, { pass: { currentPoints, endsAt, milestones }, watermark: { assetsId } }: WatermarksBarModel, host) => {
    view.points.text = plural(host, 'watermarks_points_{0}', currentPoints);
    showTimer(host, view, endsAt);
    const shown = rows(host, view.milestones, Milestone, async (item, { pointsNeeded, isReached, freeReward }: Row, me) => {
      item.look.state = isReached ? 'reached' : 'ahead';
      item.points.text = String(pointsNeeded);
      const [reward] = freeReward ? await watermarksPass.rewardsIn(me, freeReward.bundleId) : [];
      if (reward) await showReward(me, item, reward);
    });
    shown.show(milestones.map((one) => ({ ...one, id: one.pointsNeeded })));
    shown.reveal(milestones.findIndex(({ isReached }) => !isReached));
    if (!assetsId) return;
    const [hasTitle] = await Promise.all(
      (['title', 'seasonalTheme', 'background'] as const).map((name) =>
        bindImage(
          host,
          { assetId: assetsId, assetName: name },
          { title: view.title, seasonalTheme: view.season, background: view.background }[name],
        ),
      ),
    );
    view.titleText.visible = !hasTitle;
  },
);

export const openPopup = (host: Host, bar: WatermarksBarModel): Promise<unknown> => host.show(MilestonesPopup, bar);

const pagesTag = 'watermarks_info_pages';
export const barPages = infoPages(pagesTag, (host) => [
  rulesPage(
    { icon: 'WatermarksBar/mark', text: words(host, 'watermarks_rule_find') },
    { icon: 'ui/coin', text: words(host, 'watermarks_rule_bet') },
    { icon: 'ui/chest', text: words(host, 'watermarks_rule_win') },
  ),
]);
export const openInfo = (host: Host): Promise<unknown> =>
  host.ask(FeatureInfo.open, { skinId: 'DefaultV2', title: words(host, 'watermarks_title'), staticAssetsTag: pagesTag });
