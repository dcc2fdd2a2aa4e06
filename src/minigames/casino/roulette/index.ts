/*
 * Lets the roulette table open on demand, and adds the visit for chips that arrive as a gift,
 * built on what `initView` told last.
 */
import { feature } from '../../../framework/feature.ts';
import type { Host } from '../../../runtime/host.ts';
import { CasinoBonus, type CasinoBonusViewDto } from '../api.ts';
import { casinoMachine } from '../data.ts';
import { openOnDemand } from '../open-on-demand.ts';
import { RouletteTable } from './roulette.ts';

function rouletteBonus(host: Host): void {
  let known: CasinoBonusViewDto | undefined;
  let lendsScene = false;
  host.on(CasinoBonus.initView, (dto) => void (known = dto));
  host.on(CasinoBonus.addResourceHandler, () => void (lendsScene = true));
  host.on(CasinoBonus.openWithAdditionalChips, async ({ chips, config }) => {
    // Cleared for each gift. The visit gets a function instead of the value, so an
    // `addResourceHandler` that comes later still counts.
    lendsScene = false;
    const identifier = known?.identifier ?? (await casinoMachine(host));
    // Without an earlier `initView` this stays undefined, and the visit reads the data itself.
    const data = known && { ...known.casinoBonusData, chipsDtoModel: chips, casinoBonusBlConfigModel: config };
    if (identifier) await visit({ as: 'GIFT', identifier, lendsScene: () => lendsScene, data });
  });
  const { visit } = openOnDemand(host, 'ROULETTE', RouletteTable, CasinoBonus);
}

export default feature({ game: [rouletteBonus] });
