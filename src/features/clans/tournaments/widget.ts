/** The place of the clan, beside the reels and on the clan's card. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, button, counted, fetchAssets, label, sceneView } from '../../../framework/views/view.ts';
import { at, countdown, roughTime } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { words } from '../../../runtime/words.ts';
import { clanBanner } from '../banners/api.ts';
import { getCurrentClanId } from '../clans/api.ts';
import { ClansTournaments } from './api.ts';
import { isActiveTimer } from './model.ts';
import { getTournamentsShortInfo } from './state.ts';

const log = logger('ClansTournamentsMachineWidget', Category.FEATURE);

const MachineWidget = sceneView('ClansTournaments/MachineWidget/sceneMachineWidget.object', {
  open: counted(button('tournamentWidgetBtn')),
  rank: label('rankTxt'),
  left: label('leftTxt'),
});
const LobbyWidget = sceneView('ClansTournaments/Widget/sceneLobbyWidget.object', { rank: label('rankTxt') });

const running = async (host: Host, clanId: string) => (await getTournamentsShortInfo(host, clanId))?.find(isActiveTimer);

export async function tournamentBesideReels(host: Host, into: SceneNode): Promise<void> {
  const clanId = await getCurrentClanId(host);
  if (!clanId) return;
  const tournament = await running(host, clanId);
  if (!tournament) return log.error('Data for Clans Tournaments machine widget were not prepared.');
  if (!(await fetchAssets(host, 'clans_tournaments_machine_widget'))) return log.error('Resources did not loaded.');
  await host.run(async (me) => {
    const view = await build(me, MachineWidget, into);
    view.rank.text = `#${tournament.rank}`;
    countdown(me, { to: () => tournament.expirationTimestampMs, tick: (left) => (view.left.text = roughTime(left)) });
    const { tournamentId: TournamentId } = tournament;
    me.on(view.open.tapped, () =>
      host.ask(ClansTournaments.openArena, { ClanId: clanId, TournamentId, ActivationSource: 'MachineWidget' }),
    );
    await me.next(at(tournament.expirationTimestampMs));
  });
}

export const tournamentBanner = clanBanner((_, visit) =>
  visit.role === 'GUEST'
    ? undefined
    : {
        featureId: 'ClansTournaments',
        dataModel: {},
        displayingTimeMs: 8000,
        async show(host, into) {
          const tournament = await running(host, visit.clanId);
          const view = await build(host, LobbyWidget, into);
          view.rank.text = tournament ? words(host, 'clan_tournament_place', tournament.rank) : words(host, 'clan_tournament_title');
        },
        clicked: () => visit.openPage('TOURNAMENTS'),
      },
);
