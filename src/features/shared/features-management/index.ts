import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { FeaturesManagement } from './api.ts';
import { serverOf } from './server.ts';

export default feature({ always: [answer(FeaturesManagement, { getFeatures: (host, { group }) => host.ask(serverOf(group).features) })] });
