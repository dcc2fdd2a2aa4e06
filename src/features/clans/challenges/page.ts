/** What the clan does together, and the way to its tournament. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { missionParts, showMission } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, counted, holder, label, list, sceneView } from '../../../framework/views/view.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { faceOf } from '../../../store/rewards/api.ts';
import { type ClanFlowResult, type ClanVisit, clanFeatureEntries } from '../clans/api.ts';
import { openChallengeArena } from './arena.ts';
import { finalSkus, hasPrize, isRunning } from './model.ts';
import type { ClanChallenge } from './server.ts';
import { rewardLook } from './settings.ts';
import { clanChallenges } from './state.ts';

const Page = sceneView('Clans/Challenges/sceneChallenges.object', {
  tournaments: counted(button('tournamentsBtn')),
  toTournaments: button('toTournamentsBtn'),
  missions: list('missions'),
  none: label('noneTxt'),
  room: holder('challengeRoom'),
});
const Challenge = sceneView('Clans/Challenges/sceneChallenge.object', missionParts);

const statusOf = (challenge: ClanChallenge) => {
  if (hasPrize(challenge)) return 'ready';
  return challenge.isFinalRewardCollected || challenge.progress >= challenge.goal ? 'done' : 'active';
};

export async function challengesPage(host: Host, into: SceneNode, visit: ClanVisit): Promise<ClanFlowResult | void> {
  const { clanId, activationSource } = visit;
  const view = await build(host, Page, into);
  view.tournaments.visible = clanFeatureEntries(host, 'CHALLENGES').some(({ kind }) => kind === 'TOURNAMENTS');
  for (const button of [view.tournaments, view.toTournaments]) host.on(button.tapped, () => visit.openPage('TOURNAMENTS'));

  const shown = rows(host, view.missions, Challenge, async (row, challenge: ClanChallenge & { id: string }, me) => {
    const asset = await optionalAsset(me, challenge.assetId);
    const [reward] = finalSkus(challenge.finalReward);
    showMission(me, row, {
      icon: asset?.media('logo') ?? 'Clans/Challenges/flag',
      text: words(me, asset?.text('description') ?? 'clan_challenge_title'),
      progress: challenge.progress,
      target: challenge.goal,
      status: statusOf(challenge),
      reward: reward && faceOf(reward, rewardLook(me)),
    });
  });
  const state = host.get(clanChallenges({ clanId }));
  if (!(await host.attempt(state.isKnown ? state.refresh() : state.ready()))) {
    await host.show(GenericErrorPopup);
    return 'BACK_TO_PREVIOUS_SCREEN';
  }
  state.watch(host, ({ challenges }) => {
    const open = challenges.filter((one) => isRunning(one) || hasPrize(one));
    view.none.text = words(host, 'clan_challenge_none');
    view.none.visible = open.length === 0;
    shown.show(open.map((challenge) => ({ ...challenge, id: challenge.challengeId })));
  });
  host.on(shown.tapped, async ([, { challengeId }]) => {
    const { result } = await openChallengeArena(host, { clanId, challengeId, activationSource });
    if (result === 'CTA') visit.close('CLOSED');
  });
}
