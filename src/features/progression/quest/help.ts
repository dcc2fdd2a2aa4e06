import type { SceneNode } from '../../../engine/nodes/node.ts';
import { InfoPages, pagesOfAsset, rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { showTip, tooltipTextBlock } from '../../../framework/toolkit/tooltip.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, infoPages } from '../../shared/feature-info/api.ts';
import { logo, questImages, voyage } from './theme.ts';

const pagesTag = 'quest_feature_info';
export const tutorialType = 'quest-v3-arena';

export const howToPlay = infoPages(pagesTag, (host) => [
  rulesPage(
    { icon: logo, text: words(host, 'quest_ruleIslands') },
    { icon: 'ui/gift', text: words(host, 'quest_ruleMissions') },
    { icon: 'GlimQuestV3/FeatureWidget/shell', text: words(host, 'quest_ruleShells') },
  ),
  rulesPage(
    { icon: 'GlimQuestV3/FeatureWidget/booster', text: words(host, 'quest_ruleBooster') },
    { icon: 'ui/clock', text: words(host, 'quest_ruleSeason') },
  ),
]);

/** The season's own pages, where the operators have made some, or else the game's. */
export async function showQuestFeatureInfo(host: Host): Promise<void> {
  const title = words(host, 'quest_title');
  const pages = await pagesOfAsset(host, { assetId: questImages, filter: (name) => name.startsWith('feature_info_') });
  if (pages.length > 0) await host.show(InfoPages, { title, theme: voyage, tabs: [{ pages }] });
  else await host.ask(FeatureInfo.open, { skinId: 'DefaultV2', title, theme: voyage, staticAssetsTag: pagesTag });
}

const TooltipLogoIcon = sceneView('GlimQuestV3/FeatureWidget/sceneTooltipIconLogo.object', { symbolContainer: holder('symbolContainer') });
const TooltipBoosterIcon = sceneView('GlimQuestV3/FeatureWidget/sceneTooltipIconBooster.object', {
  symbolContainer: holder('symbolContainer'),
});
const icons = { logo: TooltipLogoIcon, booster: TooltipBoosterIcon };

/** A sentence under the quest's mark, beside a node. */
export const questTip = (host: Host, target: SceneNode, icon: keyof typeof icons, text: string): Promise<unknown> =>
  showTip(host, target, [(me, into) => build(me, icons[icon], into), tooltipTextBlock(text)]);

export const startQuestTutorial = (host: Host): Promise<boolean> =>
  tutorial(host, tutorialType, 'Local', [
    { text: words(host, 'quest_ruleIslands'), highlight: ['questIsland'] },
    { text: words(host, 'quest_tutorialPlay'), highlight: ['machine_0'], finger: 'playBtn' },
  ]);
