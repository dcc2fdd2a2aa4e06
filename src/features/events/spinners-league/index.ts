import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { barIcon } from '../../../lobby/bottom-bar/api.ts';
import { MachineRightSlot } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { SpinnersLeague } from './api.ts';
import { leagueBanner } from './banner.ts';
import { openLeague, welcome } from './leader-board.ts';
import { canJoin } from './model.ts';
import { showRules } from './popups.ts';
import { tellResults } from './result.ts';
import { activeRun, LeagueInternal, lobbyLoaded } from './state.ts';
import { logo } from './theme.ts';
import { leagueWidget } from './widget.ts';

const Notes = saved({ SpinnersLeagueWelcomedRun: text });

async function start(host: Host): Promise<void> {
  host.get(lobbyLoaded); // listens from now on
  host.publish(LeagueInternal.featureStarted);
  await host.ask(activeRun);
}

/** Each run invites the player once. */
async function invite(host: Host): Promise<void> {
  const run = await host.ask(activeRun);
  const notes = host.get(Notes);
  if (!run || !canJoin(run) || notes.SpinnersLeagueWelcomedRun === run.runId) return;
  await interrupt(host, { rank: 'news', isIntroduction: true }, async (me) => {
    notes.SpinnersLeagueWelcomedRun = run.runId;
    if (await welcome(me, run)) await openLeague(me);
  });
}

export default feature({
  always: [
    start,
    answer(SpinnersLeague, {
      openInfo: (host) => openLeague(host),
      openRules: showRules,
      async openWelcome(host) {
        const run = await host.ask(activeRun);
        if (run) await welcome(host, run);
      },
    }),
    leagueBanner,
    barIcon({
      icon: 'SPINNERS_LEAGUE',
      picture: logo,
      caption: 'league_icon',
      open: (host) => openLeague(host),
      source: activeRun,
      state: (run) => run !== undefined && { until: run.finishTime, badge: canJoin(run) },
    }),
    tellResults,
  ],
  lobby: [(host) => host.publish(LeagueInternal.lobbyLoaded), invite],
  game: [fill(MachineRightSlot, leagueWidget, 6), (host) => host.publish(LeagueInternal.machineLoaded)],
});
