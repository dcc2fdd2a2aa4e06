/*
 * Lets the sic bo table open on demand, and on additional chips opens it as a gift. That visit
 * brings no data, so they are read when it opens.
 */
import { feature } from '../../../framework/feature.ts';
import type { Host } from '../../../runtime/host.ts';
import { SicBoBonus } from '../api.ts';
import { casinoMachine } from '../data.ts';
import { openOnDemand } from '../open-on-demand.ts';
import { SicBoTable } from './sic-bo.ts';

function sicBo(host: Host): void {
  host.on(SicBoBonus.openWithAdditionalChips, async () => {
    const identifier = await casinoMachine(host);
    if (identifier) await visit({ as: 'GIFT', identifier, lendsScene: () => true });
  });
  const { visit } = openOnDemand(host, 'SIC_BO', SicBoTable, SicBoBonus);
}

export default feature({ game: [sicBo] });
