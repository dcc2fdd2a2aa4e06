/** The place of the clan, beside the reels and on the clan's card. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { showTimeLeft } from '../../../framework/views/kit-views.ts';
import { build, button, counted, fetchAssets, label, sceneView } from '../../../framework/views/view.ts';
import { at, roughTime } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { every } from '../../../runtime/signal.ts';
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

/** While its members spin, the clan's place changes. */
const renewMs = 60_000;

export async function tournamentBesideReels(host: Host, into: SceneNode): Promise<void> {
  const clanId = await getCurrentClanId(host);
  if (!clanId) return;
  const all = await getTournamentsShortInfo(host, clanId);
  if (!all) return log.error('Data for Clans Tournaments machine widget were not prepared.');
  const tournament = all.find(isActiveTimer);
  if (!tournament) return;
  if (!(await fetchAssets(host, 'clans_tournaments_machine_widget'))) return log.error('Resources did not loaded.');
  await host.run(async (me) => {
    const view = await build(me, MachineWidget, into);
    const { tournamentId } = tournament;
    const showRank = (rank: number) => void (view.rank.text = rank > 0 ? `#${rank}` : '');
    showRank(tournament.rank);
    me.on(every(renewMs), async () => {
      const now = (await getTournamentsShortInfo(me, clanId))?.find((one) => one.tournamentId === tournamentId);
      if (now) showRank(now.rank);
    });
    showTimeLeft(me, view.left, tournament.expirationTimestampMs, roughTime);
    me.on(view.open.tapped, () =>
      host.ask(ClansTournaments.openArena, { ClanId: clanId, TournamentId: tournamentId, ActivationSource: 'MachineWidget' }),
    );
    await me.next(at(tournament.expirationTimestampMs));
  });
}

export const tournamentBanner = clanBanner(async (owner, visit) => {
  if (visit.role === 'GUEST') return undefined;
  const tournament = (await getTournamentsShortInfo(owner, visit.clanId))?.find(isActiveTimer);
  if (!tournament || !(await fetchAssets(owner, 'clans_tournaments_widget_in_clan_lobby'))) return undefined;
  const { rank } = tournament;
  return {
    featureId: 'ClansTournaments',
    dataModel: tournament,
    displayingTimeMs: 8000,
    async show(host, into) {
      await fetchAssets(host, 'clan_lobby_tournament_banner');
      const view = await build(host, LobbyWidget, into);
      view.rank.text = rank > 0 ? words(host, 'clan_tournament_place', rank) : words(host, 'clan_tournament_title');
    },
    clicked: () => visit.openPage('TOURNAMENTS'),
  };
});
