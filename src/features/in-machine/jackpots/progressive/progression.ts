import { Jackpots, type JackpotProgression } from '../../../../machine/progressive-jackpot/api.ts';
import { perSession } from '../../../../runtime/host.ts';
import type { Host } from '../../../../runtime/host.ts';
import { Observable } from '../../../../runtime/observable.ts';
import { JackpotServer } from './server.ts';

/** The player's jackpot points. Nothing until the server has told them. */
export const jackpotProgression = perSession(() => new Observable<JackpotProgression | undefined>(undefined));

export async function updateProgression(host: Host, told?: JackpotProgression): Promise<void> {
  const progression = told ?? (await host.ask(JackpotServer.progression));
  host.get(jackpotProgression).value = progression;
  host.publish(Jackpots.progressionUpdated, progression);
}
