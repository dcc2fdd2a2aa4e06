/** Reports the player's deeds to the game service of their phone. */

import { feature } from '../../../framework/feature.ts';
import { Machines } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { list, must, num, oneOf, text } from '../../../runtime/record.ts';
import { neededSettings } from '../../../runtime/server/game-settings.ts';
import { saved } from '../../../runtime/settings.ts';
import { inTurn } from '../../../runtime/turns.ts';
import { wallet } from '../../../runtime/wallet.ts';

const achievements = neededSettings('NATIVE_ACHIEVEMENTS', {
  achievements: list({ id: must(text), counts: must(oneOf('level', 'win')), from: num }),
});
const Notes = saved({ ReportedNativeAchievements: list(text) });

async function reportAchievements(host: Host): Promise<void> {
  const all = (await host.ask(achievements))?.achievements ?? [];
  const notes = host.get(Notes);
  const report = inTurn(host, async (me, counted: 'level' | 'win', value: number) => {
    for (const { id, counts, from } of all) {
      if (counts !== counted || value < from || notes.ReportedNativeAchievements.includes(id)) continue;
      // One that the phone's service doesn't know must not keep back those after it.
      const isUnlocked = await me.attempt(globalThis.plugins!.achievements!.unlock(id).then(() => true));
      if (isUnlocked) notes.ReportedNativeAchievements = [...notes.ReportedNativeAchievements, id];
    }
  });
  let win = 0;
  host.on(Machines.answered, (spin) => void (win = Math.max(win, spin.win)));
  // Not before the reels have told it.
  host.on(Machines.spinEnded, () => Promise.all([report('win', win), report('level', host.get(wallet).status.level)]));
  await report('level', host.get(wallet).status.level);
}

export default feature({ always: [reportAchievements] });
