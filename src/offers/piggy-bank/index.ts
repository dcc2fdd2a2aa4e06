import { feature } from '../../framework/feature.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { PiggyBankOutlet } from '../../lobby/top-bar/api.ts';
import type { Host } from '../../runtime/host.ts';
import { shared } from '../../runtime/turns.ts';
import { PiggyBank } from './api.ts';
import { openArena } from './arena.ts';
import { indication } from './indication.ts';

function openOnRequest(host: Host): void {
  const open = shared(host, openArena);
  host.on(PiggyBank.openArena, () => open());
  host.on(PiggyBank.openProgressInfo, ({ piggyId }) => open(piggyId));
}

export default feature({ always: [openOnRequest, fill(PiggyBankOutlet, indication)] });
