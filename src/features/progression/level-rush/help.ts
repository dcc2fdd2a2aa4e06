import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, FeatureIntroduction, infoPages } from '../../shared/feature-info/api.ts';
import { dusk, heat, logo } from './theme.ts';

const pages = { rush: 'level_rush_info_pages', board: 'level_rush_board_pages', heatBoard: 'level_rush_heat_board_pages' } as const;

const rule = (host: Host, icon: string, key: string) => ({ icon, text: words(host, `levelRush_${key}`) });

export const howToPlay = [
  infoPages(pages.rush, (host) => [
    rulesPage(rule(host, logo, 'ruleLevels'), rule(host, 'LevelRush/star', 'ruleStars'), rule(host, 'ui/clock', 'ruleTime')),
  ]),
  infoPages(pages.board, (host) => [rulesPage(rule(host, 'LevelRush/ball', 'ruleBalls'), rule(host, 'ui/coins-5', 'ruleCups'))]),
  infoPages(pages.heatBoard, (host) => [
    rulesPage(rule(host, 'LevelRush/ball-heat', 'ruleHeat'), rule(host, 'LevelRush/jackpot-major', 'ruleJackpots')),
  ]),
];

export const showHowToPlay = (host: Host, of: keyof typeof pages): Promise<void> =>
  host.ask(FeatureInfo.open, {
    skinId: 'DefaultV2',
    title: words(host, `levelRush_title_${of}`),
    theme: of === 'heatBoard' ? heat : dusk,
    staticAssetsTag: pages[of],
  });

const video = { assetId: '31', assetName: 'infoVideoUrl' } as const;

/** The operators' film. Where they have none, the rules tell the same. */
export async function showVideo(host: Host): Promise<void> {
  const items = await optionalAsset(host, video.assetId);
  if (items?.names.includes(video.assetName)) await host.ask(FeatureIntroduction.showVideo, { autoplay: true, asset: video });
  else await showHowToPlay(host, 'rush');
}
