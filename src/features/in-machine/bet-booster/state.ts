import { afterReels } from '../../../machine/api.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { isValid } from './model.ts';
import { BetBoosterChanged, type BetBoosterModel, BetBoosterServer } from './server.ts';

export const betBooster = live(
  { ask: (host: Host): Promise<BetBoosterModel | undefined> => host.ask(BetBoosterServer.state) },
  {
    movedBySpins: true,
    movedByPurchases: true,
    freshUntil: (now) => now?.endTime ?? Infinity,
    isNone: (now) => !isRunning(now),
    follow: (now, session) => void session.on(BetBoosterChanged, (state) => now.set(state)),
  },
);
/** Also the last one, whose summary the player has not seen. */
export const shownBooster = afterReels<BetBoosterModel | undefined>(betBooster, undefined);

export const isRunning = (booster: BetBoosterModel | undefined): booster is BetBoosterModel =>
  booster !== undefined && isValid(booster, clock.now());
