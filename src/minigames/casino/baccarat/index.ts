import { newChips } from '../../../bonus/chips/api.ts';
import { feature } from '../../../framework/feature.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { orErrorPopup } from '../../../framework/toolkit/popups.ts';
import { Machines } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { Baccarat, type CasinoIdentifier } from '../api.ts';
import { collectsChipsFor } from '../machine.ts';
import { listens } from '../open-on-demand.ts';
import { BaccaratInfo, BaccaratTable, modelAt } from './game.ts';

const skuId = SkuId.BACCARAT;

function baccarat(host: Host): void {
  let isOpen = false;
  host.on(Baccarat.showInfo, () => orErrorPopup(host, host.show(BaccaratInfo, { skuId })));
  host.on(Baccarat.open, async ({ gameId, isAsked }: CasinoIdentifier) => {
    if (isOpen) return;
    isOpen = true;
    try {
      const open = async (me: Host) => {
        const gameModel = await covered(me, (reader) => modelAt(reader, gameId));
        if (!gameModel) return;
        host.get(newChips).syncData(Number(gameId));
        host.publish(Machines.moduleMinigame, { isActive: true });
        await me.show(BaccaratTable, { skuId, gameId, gameGuid: gameModel.guid, gameModel });
      };
      if (isAsked) await orErrorPopup(host, open(host));
      else await interrupt(host, { rank: 'reward', in: ['GAME'] }, (me) => orErrorPopup(me, open(me)));
    } finally {
      isOpen = false;
      host.publish(Machines.moduleMinigame, { isActive: false });
    }
  });
  listens(host, 'BACCARAT');
}

export default feature({ game: [baccarat, collectsChipsFor('BACCARAT')] });
