import { hasFlag } from '../../../framework/feature.ts';
import type { Host } from '../../../runtime/host.ts';

/** Between login and lobby: which boards run, for the offers that come first. */
export async function initializeStampCards(session: Host): Promise<void> {
  if (!hasFlag(session, 'stampCardMiniGame')) return;
  const { stampIndications } = await import('./state.ts');
  await session.get(stampIndications).updateBoardExpirations();
}
