import { feature } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { shared } from '../../runtime/turns.ts';
import { Payments } from '../../store/api.ts';
import { ChoosePromo } from './api.ts';
import { openChoosePromo } from './popup.ts';

/** Who has bought something is asked what they would like next, once nothing else is on the screen. */
function askAfterPurchase(host: Host): void {
  const ask = shared(host, (me) => interrupt(me, { rank: 'reward' }, openChoosePromo));
  host.on(Payments.purchased, ({ extra }) => extra.currencyId === 'MONEY' && ask());
}

export default feature({ always: [answer(ChoosePromo, { open: (host) => openChoosePromo(host) }), askAfterPurchase] });
