import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { PersonalOffers } from './api.ts';

const opens = (templateId: string) => ({
  opens: (host: Host) => host.ask(PersonalOffers.openByTemplateId, { offerTemplateId: templateId }),
});

export default stories({ sees: 'txtAmountLargeNewBb' }, { welcome: opens('welcome'), gems: opens('gems'), oneExtra: opens('rescue') });
