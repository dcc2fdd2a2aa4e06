import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { AboveBetPanelEvents } from './api.ts';

/** It would close by itself. */
async function keepOpen(host: Host): Promise<never> {
  for (;;) {
    host.publish(AboveBetPanelEvents.open);
    await host.delay(1000);
  }
}

export default stories({ machine: 585 }, { open: { opens: keepOpen, sees: 'arrowDown' } });
