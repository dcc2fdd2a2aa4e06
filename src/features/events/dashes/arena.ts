import { GenericPopup } from '../../../framework/popups/generic.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { arenaParts, showTimer } from '../../../framework/views/kit-views.ts';
import { holder, list } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { reaches } from '../../../runtime/observable.ts';
import { shared } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { collectSync, DashesBar } from './api.ts';
import { challengeAssets, loadAssets } from './assets.ts';
import { showCards } from './challenges/cards.ts';
import { challenges } from './challenges/challenges.ts';
import type { Challenges } from './challenges/model.ts';
import { showStreak } from './momentum/streak.ts';
import { passParts, showPass } from './pass-track.ts';
import { dashesPass } from './server.ts';

const Arena = popup(
  'DashesFacelift/Arena/sceneDashesArena@.object',
  {
    ...arenaParts,
    ...passParts,
    cards: list('cards'),
    streak: holder('streakHolder'),
  },
  async (view, _: void, host) => {
    const collected = collectSync(host);
    const now = host.get(challenges).value!;
    showTimer(host, view, () => host.get(challenges).value?.endsAt ?? now.endsAt);
    showCards(host, view.cards);
    host.on(view.info.tapped, () => host.ask(DashesBar.openInfo));
    showPass(host, view);
    host.start(() => showStreak(host, view.streak));
    await reaches(host, host.get(challenges), (later) => dayOf(later) !== dayOf(now));
    await collected(host);
    return 'OVER' as const;
  },
  { assets: 'DashesFacelift', back: false },
);

/** Missions of another day have other ids. */
const dayOf = (now: Challenges | undefined) => now?.regular.challenges.map(({ id }) => id).join();

async function open(host: Host): Promise<void> {
  for (;;) {
    const [now] = await Promise.all([host.ask(challenges), host.attempt(host.ask(dashesPass))]);
    if (!now || !(await loadAssets(host, challengeAssets(now))) || (await host.show(Arena)) !== 'OVER') return;
    // The day has ended while the player looked. What they had earned is paid.
    await host.show(GenericPopup, { title: words(host, 'dashes_title'), lines: [words(host, 'dashes_newDay')], buttons: ['OK'] });
  }
}
export const arenaOf = (host: Host): (() => Promise<void>) => shared(host, open);
