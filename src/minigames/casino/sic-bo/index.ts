import { feature } from '../../../framework/feature.ts';
import type { Host } from '../../../runtime/host.ts';
import { SicBoBonus } from '../api.ts';
import { casinoMachine, readCasinoBonusData } from '../data.ts';
import { openOnDemand } from '../visits.ts';
import { SicBoTable } from './sic-bo.ts';

function sicBo(host: Host): void {
  host.on(SicBoBonus.openWithAdditionalChips, async () => {
    const machine = await casinoMachine(host);
    const data = machine && (await readCasinoBonusData(host, machine.gameId));
    if (machine && data) await visit({ as: 'GIFT', identifier: machine, data, lendsScene: true });
  });
  const { visit } = openOnDemand(host, 'SIC_BO', SicBoTable, SicBoBonus);
}

export default feature({ game: [sicBo] });
