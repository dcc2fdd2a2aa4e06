import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/interrupt.ts';
import { fill } from '../../../framework/outlets.ts';
import { showRankIcon } from '../../../framework/toolkit/rank.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { shared } from '../../../runtime/turns.ts';
import { StoreBenefitInfo, StoreBenefits } from '../../../store/shop/api.ts';
import { ProfileRankOutlet } from '../../social/player-profile/api.ts';
import { Profile } from '../../social/profile/api.ts';
import { Ranks } from './api.ts';
import { RankBenefitsPopup, RankUpPopup } from './popups.ts';
import { RanksServer, RankUp } from './server.ts';

async function loadRank(host: Host) {
  const [data, { avatarUrl }] = await Promise.all([host.ask(RanksServer.data), host.ask(Profile.info)]);
  return { data, avatar: avatarUrl };
}

const showBenefits = async (host: Host): Promise<void> => void (await host.show(RankBenefitsPopup, await loadRank(host)));

async function profileRank(host: Host, into: SceneNode): Promise<void> {
  const { data, avatar } = await loadRank(host);
  await showRankIcon(host, into, { rank: data.rank, status: data.rankStatus }, { level: 'compact', avatar });
}

/** Ranks that are reached while the popup waits or is open are part of it. */
function celebrateRanks(session: Host): void {
  const celebrate = shared(session, (me) =>
    interrupt(me, { rank: 'reward', in: ['LOBBY', 'GAME'] }, async (place) => {
      if ((await place.show(RankUpPopup, await loadRank(place))) === 'BENEFITS') await place.ask(Ranks.showBenefits);
    }),
  );
  session.on(RankUp, () => celebrate());
}

const benefit = answer(StoreBenefits, {
  async rank(host) {
    const { data, avatar } = await loadRank(host);
    const own = data.allRankMultipliers.find(({ rank }) => rank === data.rank);
    const multiplierPercent = own?.multipliers.find(({ type }) => type === 'PURCHASE')?.multiplierPercent ?? 0;
    return { rank: data.rank, status: data.rankStatus, avatar, multiplierPercent };
  },
});

export default feature({
  always: [
    answer(Ranks, { showBenefits }),
    answer(StoreBenefitInfo, { RANK: showBenefits }),
    benefit,
    celebrateRanks,
    fill(ProfileRankOutlet, profileRank),
  ],
});
