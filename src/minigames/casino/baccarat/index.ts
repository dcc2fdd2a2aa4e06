import { feature } from '../../../framework/feature.ts';
import { orTellFailure } from '../../../framework/popups/busy.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { Machine } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { Baccarat, type CasinoIdentifier } from '../api.ts';
import { collectsChipsFor } from '../machine.ts';
import { listens } from '../visits.ts';
import { BaccaratInfo, BaccaratTable, modelAt } from './game.ts';

const skuId = SkuId.BACCARAT;

function baccarat(host: Host): void {
  let isOpen = false;
  host.on(Baccarat.showInfo, () => orTellFailure(host, host.show(BaccaratInfo, { skuId })));
  host.on(Baccarat.open, async ({ gameId, isAsked }: CasinoIdentifier) => {
    if (isOpen) return;
    isOpen = true;
    try {
      const open = async (me: Host) => {
        const gameModel = await modelAt(me, gameId);
        if (!gameModel) return;
        host.publish(Machine.moduleMinigame, { isActive: true });
        await me.show(BaccaratTable, { skuId, gameId, gameGuid: gameModel.guid, gameModel });
      };
      await (isAsked ? orTellFailure(host, open(host)) : interrupt(host, { rank: 'reward', in: ['GAME'] }, open));
    } finally {
      isOpen = false;
      host.publish(Machine.moduleMinigame, { isActive: false });
    }
  });
  listens(host, 'BACCARAT');
}

export default feature({ game: [baccarat, collectsChipsFor('BACCARAT')] });
