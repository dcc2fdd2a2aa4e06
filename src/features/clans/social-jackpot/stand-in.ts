import { clock } from '../../../runtime/clock.ts';
import { machinesBetween } from '../../../stand-in/machines.ts';
import { operators } from '../../../stand-in/operators.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { days } from '../../../stand-in/time.ts';
import { SocialJackpotServer } from './server.ts';

// No machine of this server pays it.
operators({ off: ['WyxSocialJackpot'] });

/** It fills within a day, in a few machines that everybody can open. */
export const socialJackpotStandIn = standIn(SocialJackpotServer, {
  jackpots(player) {
    const machines = machinesBetween(1, player.level).slice(0, 4);
    const amount = (place: number) => Math.floor((place + 1) * 2_500_000 * (1 + ((clock.now() / days(1)) % 1)));
    return { socialJackpot: { maxProgressPerMachine: Object.fromEntries(machines.map((machine, place) => [machine, amount(place)])) } };
  },
});
