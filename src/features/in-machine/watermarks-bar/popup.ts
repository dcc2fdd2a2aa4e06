import { popup } from '../../../framework/popups/popup.ts';
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { closes, holder, label, list, picture, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { showReward, type Sku } from '../../../store/rewards/api.ts';
import { FeatureInfo, infoPages } from '../../app/feature-info/api.ts';
import type { WatermarksBar } from './server.ts';

const Milestone = sceneView('WatermarksBar/sceneMilestoneItem.object', {
  look: states('milestoneItem', 'ahead', 'reached'),
  points: label('milestoneTxt'),
  icon: holder('milestoneIcon'),
  caption: label('rewardTxt'),
});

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
  async (view, { points, endsAt, milestones, watermark: { assetsId } }: WatermarksBar, host) => {
    view.points.text = words(host, 'watermarks_points', points);
    showTimer(host, view, endsAt);
    const shown = rows(host, view.milestones, Milestone, (item, one: { id: number; rewards: readonly Sku[] }, me) => {
      item.look.state = one.id <= points ? 'reached' : 'ahead';
      item.points.text = String(one.id);
      return one.rewards[0] && showReward(me, item, one.rewards[0]);
    });
    shown.show(milestones.map((one) => ({ id: one.points, rewards: one.rewards })));
    shown.reveal(milestones.findIndex((one) => one.points > points));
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

export const openPopup = (host: Host, bar: WatermarksBar): Promise<unknown> => host.show(MilestonesPopup, bar);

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
