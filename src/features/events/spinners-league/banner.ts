import type { SceneNode } from '../../../engine/nodes/node.ts';
import { showTimeLeft } from '../../../framework/views/kit-views.ts';
import { build, label, sceneView } from '../../../framework/views/view.ts';
import { bannerProviders } from '../../../lobby/banners/api.ts';
import { roughTime } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { canJoin } from './model.ts';
import { activeRun, lobbyLoaded } from './state.ts';

const Banner = sceneView('SpinnersLeague/Banner/sceneBanner.object', { rank: label('rankTxt'), left: label('leftTxt') });

export async function showBanner(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, Banner, into);
  host.start(async (me) => {
    await me.get(lobbyLoaded)(me); // by then the run of the last machine's points is known
    await me.ask(activeRun);
    host.get(activeRun).watch(host, (run) => {
      const rank = run?.joined ? run.user.rank : 0;
      view.rank.text = rank > 0 ? words(host, 'league_place', rank) : run && canJoin(run) ? words(host, 'league_join') : '';
    });
    showTimeLeft(host, view.left, () => host.get(activeRun).value?.finishTime ?? 0, roughTime); // as the icon in the lower bar says it
  });
}

/** The posters that lead to the league are its own. */
export const leagueBanner = (host: Host): void => host.get(bannerProviders).put(host, { id: 'OPEN_SPINNERS_LEAGUE', show: showBanner });
