import { InfoPages, rulesPage } from '../../../framework/toolkit/info-pages.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { videoTutorialUrl } from './state.ts';
import { counter } from './theme.ts';

const rules = [
  ['StampCardsIndication/Info/letter', 'stamp_rule1'],
  ['StampCardsIndication/Info/stamp', 'stamp_rule2'],
  ['StampCardsIndication/Info/gift', 'stamp_rule3'],
] as const;

/** How stamps are earned and played, with the operators' video where they have one. */
export async function showStampInfo(host: Host): Promise<void> {
  const address = videoTutorialUrl(host);
  const regularUrl = address && /\.(mp4|webm)\?/i.test(address) ? address : undefined; // no browser plays others
  const page = rulesPage(...rules.map(([icon, text]) => ({ icon, text: words(host, text) })));
  await host.show(InfoPages, {
    title: words(host, 'stamp_title'),
    theme: counter,
    tabs: [{ pages: [page] }],
    video: regularUrl ? { regularUrl } : undefined,
  });
}
