import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { Clans } from './contract.ts';
import { currentClanId, currentClanInfo } from './info.ts';
import { clanPointsFilter } from './points.ts';
import { ownClanInfo } from './service.ts';

export default feature({
  always: [clanPointsFilter, answer(Clans, { currentClanId, currentClanInfo, getClanInfo: (host) => host.ask(ownClanInfo) })],
});
