import { feature } from '../../../framework/feature.ts';
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { showFeatureWidget, type WidgetState } from '../../../framework/widgets/widget.ts';
import { barIcon } from '../../../lobby/bottom-bar/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { recoveredPayments } from '../../../store/api.ts';
import { FeatureInfo, infoPages } from '../../app/feature-info/api.ts';
import { missionsItem } from '../../progression/missions-center/api.ts';
import { Dashes, DashesBar } from './api.ts';
import { arenaOf } from './arena.ts';
import { barAssetId, infoAssets, loadAssets } from './assets.ts';
import { buyDashMax } from './bar/dash-max.ts';
import { shownChallenges } from './challenges/challenges.ts';
import { extendSpins } from './challenges/extend-spins.ts';
import { followMissions, leadingMission, shownMissions } from './challenges/missions.ts';
import { type Challenges, isAvailableForCollect } from './challenges/model.ts';
import { collectDash } from './collect.ts';
import { logo, shoe, stadium } from './look.ts';
import { momentumPages } from './momentum/streak.ts';
import { dashesPass } from './server.ts';
import { followSuperDash } from './super/super-dash.ts';

const pagesTag = 'dashes_info_pages';
const pages = infoPages(pagesTag, (host) => [
  rulesPage(
    { icon: shoe, text: words(host, 'dashes_ruleSpin') },
    { icon: 'ui/gift', text: words(host, 'dashes_ruleGift') },
    { icon: 'Dashes/bolt', text: words(host, 'dashes_rulePower') },
  ),
]);
async function openInfo(host: Host): Promise<void> {
  const dynamicAssetTag = barAssetId(host);
  await loadAssets(host, infoAssets(dynamicAssetTag));
  const title = words(host, 'dashes_title');
  await host.ask(FeatureInfo.open, {
    skinId: 'DefaultV2',
    title,
    theme: stadium,
    staticAssetsTag: pagesTag,
    ...(dynamicAssetTag && { dynamicAssetTag }),
  });
}

/** A track that was paid before the game closed is the player's now. */
const followRestoredPayments = (host: Host) => host.on(host.get(recoveredPayments).replayed, () => host.get(dashesPass).refresh());

const current = ({ regular, power }: Challenges) => regular.currentChallenge ?? power.currentChallenge;

/** Leads to the missions from the lobby and beside the reels. */
function entrances(host: Host): void {
  const open = (place: Host) => arenaOf(place)();
  const state = mapped(host.get(shownMissions), (missions): WidgetState | false => {
    const leading = leadingMission(missions);
    if (!leading) return false;
    const isReady = isAvailableForCollect(leading.challenge);
    const progress = isReady ? 100 : (leading.progress?.percentage ?? 0);
    return { progress: progress / 100, counter: `${progress}%`, dot: isReady, frame: isReady ? 'shining' : 'plain' };
  });
  showFeatureWidget(host, { type: 'DASHES', title: 'dashes_title', logo, theme: stadium, open }, state);
  missionsItem(shownChallenges, (now) => {
    const challenge = now && current(now);
    return (
      challenge && {
        id: 'DASHES',
        title: words(host, 'dashes_title'),
        description: words(host, 'dashes_today'),
        prize: logo,
        until: now.endsAt,
        isReady: isAvailableForCollect(challenge),
        checkIt: open,
      }
    );
  })(host);
}

const icon = barIcon({
  icon: 'DASHES',
  picture: logo,
  caption: 'dashes_icon',
  open: (host) => arenaOf(host)(),
  source: shownChallenges,
  state: (now) => now && { badge: [...now.regular.challenges, ...now.power.challenges].filter(isAvailableForCollect).length },
});

export default feature({
  always: [
    pages,
    momentumPages,
    answer(DashesBar, { openInfo, purchase: (host, { source }) => buyDashMax(host, source) }),
    followRestoredPayments,
    answer(Dashes, { collect: collectDash, openArena: (host, { target }) => arenaOf(host)(target) }),
    ...extendSpins,
    icon,
    entrances,
    followMissions,
    followSuperDash,
  ],
});
