import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { isVideoAdAvailable } from '../../ads/api.ts';
import { PersonalOffers } from '../api.ts';

async function opens(host: Host): Promise<void> {
  while (!(await isVideoAdAvailable(host))) await host.delay(500); // the first film is still on its way
  await host.ask(PersonalOffers.openByTemplateId, { offerTemplateId: 'film' });
}
export default stories({ opens, sees: 'txtGems' }, { film: {} });
