import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { MachineRightSlot } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { clanPage, Clans, type ClanVisit } from '../clans/api.ts';
import { ClansTournaments } from './api.ts';
import { openTournamentArena } from './arena.ts';
import { tournamentBanner, tournamentBesideReels } from './widget.ts';
import { handOutPrizes, tellOfWins } from './winner.ts';

async function fromClan(host: Host, visit: ClanVisit): Promise<void> {
  if ((await openTournamentArena(host, visit.clanId, '', visit.activationSource)) === 'WALL') visit.openPage('WALL');
}

export default feature({
  always: [
    answer(ClansTournaments, {
      async openArena(host, { ClanId, TournamentId, ActivationSource }) {
        if ((await openTournamentArena(host, ClanId, TournamentId, ActivationSource)) === 'WALL') host.publish(Clans.openWall);
      },
      handOutPrizes,
    }),
    // Without a place in the bar: the page of the challenges, the wall and the banner lead there.
    clanPage({ id: 'TOURNAMENTS', caption: 'clan_tournament_title', icon: 'ui/trophy', act: fromClan }),
    tournamentBanner,
  ],
  lobby: [tellOfWins],
  game: [fill(MachineRightSlot, tournamentBesideReels, 5)],
});
