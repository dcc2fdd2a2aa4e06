import { interrupt } from '../../../framework/screen/interrupt.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { userBonuses } from '../../../store/user-bonuses/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import { NoRewardsPopup } from './popups.ts';
import { type LeagueResult, SpinnersLeagueServer } from './server.ts';
import { activeRun } from './state.ts';

async function showResult(host: Host, { rank, bonusId, rewards }: LeagueResult): Promise<void> {
  if (rewards.length === 0) return void (await host.show(NoRewardsPopup, { rank }));
  await host.wait(host.get(userBonuses).refresh());
  // The player may have collected it elsewhere, such as in the inbox.
  if (!host.get(userBonuses).held.some((bonus) => bonus.bonusId === bonusId)) return;
  await showWinningPopup(host, {
    title: words(host, 'league_won'),
    subTitle: words(host, 'league_finished', rank),
    skuLayout: rewards,
    premium: rank <= 3,
    userBonusCollect: { bonusId, source: 'SpinnersLeague' },
  });
}

/** With each new run, and whenever the player comes back, they hear how the last one has ended. */
export function tellResults(host: Host): void {
  stateSwitch(
    host,
    mapped(host.get(activeRun), (run) => run?.runId),
    async (me) => {
      const { result } = await me.ask(SpinnersLeagueServer.lastResult);
      if (!result || result.isSeen) return;
      await interrupt(me, { rank: 'reward', in: ['LOBBY', 'GAME'] }, async (one) => {
        await showResult(one, result);
        await one.ask(SpinnersLeagueServer.resultSeen, { runId: result.runId });
      });
    },
  );
}
