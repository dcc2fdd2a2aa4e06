import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { showInLandscape } from '../../../lobby/configuration/api.ts';
import { Machines } from '../../../machine/api.ts';
import { IDevice } from '../../../net/device.ts';
import type { Host } from '../../../runtime/host.ts';
import { InApps } from '../../shared/in-app-messages/api.ts';
import { MegaWinPopup } from './popup.ts';

/** The machine itself celebrates what is less. */
const fromBets = 100;

/** On phones the win gets a screen of its own. Unless the player has shared it there, or elsewhere, messages for this moment follow. */
export async function celebrateBigWin(host: Host, win: number, isPhone = host.get(IDevice).edition === 'mobile'): Promise<void> {
  if (isPhone && (await showInLandscape(host, MegaWinPopup, win))) return;
  await host.ask(InApps.trigger, { trigger: 'BIG_WIN' });
}

function bigWins(host: Host): void {
  let last = 0;
  const take = ({ win, bet }: { readonly win: number; readonly bet: number }) => void (last = win >= fromBets * bet ? win : last);
  host.on(Machines.spinStarted, () => void (last = 0));
  host.on(Machines.answered, take);
  host.on(Machines.freeSpinsRewarded, take);
  host.on(Machines.spinEnded, async () => {
    const win = last;
    last = 0;
    if (win > 0) await interrupt(host, { rank: 'reward', in: ['GAME'] }, (me) => celebrateBigWin(me, win));
  });
}

export default feature({ game: [bigWins] });
