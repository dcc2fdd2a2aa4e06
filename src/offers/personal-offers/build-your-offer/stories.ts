import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { PersonalOffers } from '../api.ts';

const opens = (host: Host) => host.ask(PersonalOffers.openByTemplateId, { offerTemplateId: 'build' });

export default stories({ opens, sees: 'itemBtn' }, { empty: {}, built: { taps: ['itemBtn', '(//itemBtn)[2]', '(//itemBtn)[3]'] } });
