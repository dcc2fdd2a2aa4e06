import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { action } from '../../../framework/user-actions.ts';
import { barIcon } from '../../../lobby/bottom-bar/api.ts';
import { MachineRightSlot } from '../../../machine/api.ts';
import { isSidePanelActive } from '../../../machine/side-panel/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { recoveredPayments } from '../../../store/api.ts';
import { missionsItem } from '../../progression/missions-center/api.ts';
import { FeatureInfo, infoPages } from '../../shared/feature-info/api.ts';
import { Dashes, DashesBar } from './api.ts';
import { openArena } from './arena.ts';
import { barAssetId, infoAssets, loadAssets } from './assets.ts';
import { buyDashMax } from './bar/dash-max.ts';
import { shownChallenges } from './challenges/challenges.ts';
import { extendSpins } from './challenges/extend-spins.ts';
import { followMissions } from './challenges/missions.ts';
import { type Challenges, isAvailableForCollect } from './challenges/model.ts';
import { collectDash } from './collect.ts';
import { arenaContents, isEmpty, tellWhetherOpen } from './contents.ts';
import { machineIcon } from './in-machine/icon.ts';
import { panelNotices } from './in-machine/notices.ts';
import { dailyWidget } from './in-machine/widgets.ts';
import { followMarket, renewMarket } from './market/market.ts';
import { offerAtSeasonEnd, showSeasonEndOffer } from './season-end/offer.ts';
import { dashesPass } from './server.ts';
import { followSuperDash } from './super/super-dash.ts';
import { superWidget } from './super/widget.ts';
import { logo, shoe, stadium } from './theme.ts';

const pagesTag = 'dashes_info_pages';
const pages = infoPages(pagesTag, (host) => [
  rulesPage(
    { icon: shoe, text: words(host, 'dashes_ruleSpin') },
    { icon: 'ui/gift', text: words(host, 'dashes_ruleGift') },
    { icon: 'Dashes/MachineIcon/bolt', text: words(host, 'dashes_rulePower') },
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
    ...(dynamicAssetTag && { dynamicAssetTag, assetsFilter: 'info_page' }),
  });
}

/** A track that was paid before the game closed is the player's now. */
const followRestoredPayments = (host: Host) => host.on(host.get(recoveredPayments).replayed, () => host.get(dashesPass).refresh());

const current = ({ regular, power }: Challenges) => regular.currentChallenge ?? power.currentChallenge;

/** Leads to the missions from their centre. */
function entrances(host: Host): void {
  const open = (place: Host) => openArena(place);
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
  open: (host) => openArena(host),
  source: arenaContents,
  state(contents) {
    const { regular, power } = contents.missions ?? {};
    const badge = [...(regular?.challenges ?? []), ...(power?.challenges ?? [])].filter(isAvailableForCollect).length;
    return !isEmpty(contents) && { badge };
  },
});

/** In machines only where the side panel can hold them. The others have an icon. */
function widgets(host: Host): void {
  dailyWidget(host);
  superWidget(host);
}

export default feature({
  always: [
    pages,
    answer(DashesBar, { openInfo, purchase: (host, { source }) => buyDashMax(host, source) }),
    followRestoredPayments,
    answer(Dashes, { collect: collectDash, openArena: (host, { target }) => openArena(host, target) }),
    ...extendSpins,
    icon,
    tellWhetherOpen,
    entrances,
    followMissions,
    followSuperDash,
    followMarket,
    renewMarket,
    action('OPEN_DASHES_SEASON_END_OFFER', showSeasonEndOffer),
  ],
  lobby: [widgets, offerAtSeasonEnd],
  game: [(host) => (isSidePanelActive(host) ? widgets(host) : fill(MachineRightSlot, machineIcon, 2)(host)), panelNotices],
});
