import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { PersonalOffers } from './api.ts';

const opens = (templateId: string) => ({
  opens: (host: Host) => host.ask(PersonalOffers.openByTemplateId, { offerTemplateId: templateId }),
});

export default stories(
  { sees: 'benefitTxt' }, // the extras are the last to come
  { welcome: opens('welcome'), gems: { ...opens('gems'), sees: 'txtAmountLargeNewBb' }, oneExtra: opens('rescue') },
);
