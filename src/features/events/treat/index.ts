import { Touches } from '../../../engine/input/touch.ts';
import { feature, hasFlag } from '../../../framework/feature.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { barIcon } from '../../../lobby/bottom-bar/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { type Flow, type Host, perSession } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { userBonuses } from '../../../store/user-bonuses/api.ts';
import { Dashes, isArenaOpen } from '../dashes/api.ts';
import { dailyTreat, Treat, TreatNotification, type XTreatOpenParams } from './api.ts';
import { TreatArena } from './arena.ts';
import { treatPages, treatSkin } from './info.ts';
import { lostFlow } from './lost.ts';
import { cake } from './theme.ts';
import { momentumStatus, treatOf } from './treat.ts';

/** The arena of the daily dashes has the treats, too, and asks about a lost streak there. On some days it is closed. */
const isElsewhere = (host: Host) => hasFlag(host, 'dashes') && host.get(isArenaOpen).value !== false;
const whileHere =
  (flow: Flow): Flow =>
  (host) =>
    stateSwitch(
      host,
      mapped(host.get(isArenaOpen), () => isElsewhere(host)),
      (me, elsewhere) => elsewhere || flow(me),
    );

async function showArena(host: Host, { treatType }: XTreatOpenParams): Promise<boolean> {
  for (let hasResetProgression = false; ; hasResetProgression = true) {
    const state = await covered(host, (me) => me.wait(me.get(treatOf({ treatType })).refresh()));
    if (!state) return false;
    if ((await host.show(TreatArena, { treatType, state, hasResetProgression })) !== 'REOPEN') return true;
  }
}

const icon = barIcon({
  icon: 'TREAT',
  picture: cake,
  caption: 'treat_icon',
  nodeId: 'treatIcon',
  // The dashes may have been unlocked since the icon came.
  open: (host) =>
    isElsewhere(host) ? host.ask(Dashes.openArena, {}) : host.ask(Treat.openArena, { openSource: 'lobby', treatType: dailyTreat }),
  source: treatOf({ treatType: dailyTreat }),
  state: (state) => state !== undefined && { badge: ['RUNNING', 'LOST'].includes(state.currentPeriod.momentumStatus) },
});

/** What the server has told and the player has not seen yet, by the type of treat. */
const pendingNotifications = perSession(() => new Set<string>());

function followServer(host: Host): void {
  const pending = host.get(pendingNotifications);
  host.on(TreatNotification, ({ treatType }) => {
    pending.add(treatType);
    host.get(treatOf({ treatType })).renew();
  });
}

/** In the lobby: a lost streak is for the player to decide about, and whoever is new here sees where the treats are. */
async function tellInLobby(host: Host): Promise<void> {
  const pending = host.get(pendingNotifications);
  for (const treatType of new Set([dailyTreat, ...pending])) {
    pending.delete(treatType);
    if ((await momentumStatus(host, treatType)) === 'LOST') await interrupt(host, { rank: 'offer' }, (me) => lostFlow(me, treatType));
  }
  await interrupt(host, { rank: 'news', isIntroduction: true }, (me) =>
    tutorial(me, 'xtreat-indication', 'Local', [
      // Any touch ends it, and one on the icon opens the treats as well.
      { text: words(me, 'treat_indication'), highlight: ['treatIcon'], finger: 'treatIcon', until: me.get(Touches).ended },
    ]),
  );
}

export default feature({
  always: [
    (host) => {
      // A new opening ends the one before.
      const open = latest(host, (me, place: Host, params: XTreatOpenParams) => showArena(me.at(place.place), params));
      answer(Treat, {
        openArena: async (me, params) => !isElsewhere(me) && ((await open(me, params)) ?? false),
        async resetProgression(me) {
          const hasDecided = (await lostFlow(me, dailyTreat)) !== undefined;
          await me.attempt(me.get(userBonuses).refresh());
          return hasDecided;
        },
        momentumStatus: (me, { treatType }) => momentumStatus(me, treatType),
      })(host);
    },
    treatPages,
    treatSkin,
    followServer,
    whileHere(icon),
  ],
  lobby: [whileHere(tellInLobby)],
});
