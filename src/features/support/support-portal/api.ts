import { supportAddress } from '../../../framework/app/links.ts';
import { IGameSession } from '../../../net/session.ts';
import { IBrowser } from '../../../runtime/browser.ts';
import { isServed, request, topic } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';

/** The support's own page over the game, where players write to it. */
export const SupportPortal = topic('GB.SupportPortal', {
  /** Answers when the player is back in the game. */
  open: request('OpenSupportPortal'),
});

/** The support's own page where there is one, or else its form on the web. */
export async function contactSupport(host: Host): Promise<void> {
  if (isServed(host, SupportPortal.open)) await host.ask(SupportPortal.open);
  else host.get(IBrowser).browseUri(supportAddress(host, host.get(IGameSession).userId));
}
