import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { PersonalOffers } from '../api.ts';

const opens = (host: Host) => host.ask(PersonalOffers.openByTemplateId, { offerTemplateId: 'reveal' });

export default stories({ opens, sees: 'cardBtn' }, { closed: {}, revealed: { taps: ['cardBtn'], sees: 'priceTxt' } });
