import { build, fetchAssets, label, sceneView } from '../../../framework/views/view.ts';
import { words } from '../../../runtime/words.ts';
import { clanBanner } from '../banners/api.ts';
import { isRunning } from './model.ts';
import { clanChallenges } from './state.ts';

const ChallengeBanner = sceneView('Clans/ChallengeBanner/sceneChallengeBanner.object', { text: label('challengeBannerTxt') });

/** How far the clan has come with the first challenge that it has not done yet. */
export const challengeBanner = clanBanner(async (owner, visit) => {
  if (visit.role === 'GUEST') return undefined;
  const { challenges } = await owner.ask(clanChallenges({ clanId: visit.clanId }));
  const challenge = challenges.find((one) => isRunning(one) && one.progress < one.goal);
  if (!challenge) return undefined;
  return {
    featureId: 'ClanChallenges',
    dataModel: challenge,
    displayingTimeMs: 8000,
    async show(host, into) {
      await fetchAssets(host, 'clan_lobby_challenge_banner');
      const view = await build(host, ChallengeBanner, into);
      view.text.text = `${words(host, 'clan_challenge_title')} ${Math.floor((100 * challenge.progress) / challenge.goal)}%`;
    },
    clicked: () => visit.openPage('CHALLENGES'),
  };
});
