import { segments } from '../../runtime/server/flags.ts';
import { Charged, Granted, hears } from '../../stand-in/events.ts';
import { amountOf } from '../../stand-in/inventory.ts';
import { operators } from '../../stand-in/operators.ts';
import { tell } from '../../stand-in/people.ts';
import type { Player } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { CurrenciesChanged, currencyOfSku, CurrencyServer } from './currencies.ts';

export { scoresStandIn } from '../../stand-in/scores.ts';

// Everybody has gems beside their coins.
operators({ on: [segments.SECOND_CURRENCY] });

const balancesOf = (player: Player) => ({
  balances: Array.from(currencyOfSku, ([skuId, currencyId]) => ({ currencyId, balance: amountOf(player, skuId) })),
});
const tellChange = (player: Player, { skuId }: { skuId: string }) =>
  currencyOfSku.has(skuId) && tell(player, CurrenciesChanged, balancesOf(player), { confirm: false });
hears(Granted, tellChange);
hears(Charged, tellChange);

export const currencyStandIn = standIn(CurrencyServer, { balances: balancesOf });
