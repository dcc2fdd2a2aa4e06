import { feature } from '../../../framework/feature.ts';
import type { Host } from '../../../runtime/host.ts';
import { CasinoBonus, type CasinoIdentifier } from '../api.ts';
import { casinoMachine, readCasinoBonusData } from '../data.ts';
import { openOnDemand } from '../visits.ts';
import { RouletteTable } from './roulette.ts';

function rouletteBonus(host: Host): void {
  let known: CasinoIdentifier | undefined;
  let lendsScene = false;
  host.on(CasinoBonus.initView, ({ identifier }) => void (known = identifier));
  host.on(CasinoBonus.addResourceHandler, () => void (lendsScene = true));
  host.on(CasinoBonus.openWithAdditionalChips, async ({ chips, config }) => {
    lendsScene = false;
    const identifier = known ?? (await casinoMachine(host));
    const data = identifier && (await readCasinoBonusData(host, identifier.gameId));
    if (!identifier || !data) return;
    await visit({ as: 'GIFT', identifier, lendsScene, data: { ...data, chipsDtoModel: chips, casinoBonusBlConfigModel: config } });
  });
  const { visit } = openOnDemand(host, 'ROULETTE', RouletteTable, CasinoBonus);
}

export default feature({ game: [rouletteBonus] });
