import { GenericErrorPopup, troubles } from '../../../framework/popups/generic-error.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { sessionVisit } from '../../../framework/screen/session-visit.ts';
import { arenaParts, showTimer } from '../../../framework/views/kit-views.ts';
import { back, button, counted, fetchAssets, label, progress } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { wayBetween } from '../../../runtime/numbers.ts';
import { Observable } from '../../../runtime/observable.ts';
import { logEvent } from '../../../runtime/server.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import { showHowToPlay, showVideo } from './help.ts';
import { isOver } from './model.ts';
import type { Challenge } from './server.ts';
import { levelRush, shownLevelRush } from './state.ts';
import { layTrack, trackParts } from './track.ts';

const log = logger('LevelRushInfoPopupBuilder', Category.FEATURE);

const farewellMs = 1800;

const LevelRushPopup = popup(
  'LevelRush/sceneLevelRush@.object',
  {
    ...arenaParts,
    ...trackParts,
    close: counted(button('closeBtn')),
    video: counted(button('videoBtn')),
    goal: label('goalTxt'),
    way: progress('wayProgress'),
    wayText: label('wayProgressTxt'),
  },
  async (view, first: Challenge, host) => {
    const challenge = new Observable(first);
    const shown = host.get(shownLevelRush);
    showTimer(host, view, () => challenge.value.endsAt);
    challenge.watch(host, ({ startLevel, goalLevel }) => {
      const { level, progress: part } = host.get(wallet).status;
      const left = Math.max(0, goalLevel - level);
      view.goal.text = words(host, left > 0 ? 'levelRush_goal' : 'levelRush_goalReached', goalLevel);
      view.way.value = wayBetween(level + part, startLevel, goalLevel);
      view.wayText.text = words(host, 'levelRush_way', left);
    });
    layTrack(host, view, challenge);
    host.on(view.info.tapped, () => showHowToPlay(host, 'rush'));
    host.on(view.video.tapped, () => showVideo(host));
    const over = new Promise<void>((done) =>
      host.on(shown.changed, async (now) => {
        if (now?.challengeId === first.challengeId) challenge.value = now;
        if (now?.challengeId === first.challengeId && !isOver(now)) return;
        await host.delay(farewellMs);
        done();
      }),
    );
    await Promise.race([host.choice({ close: view.close.tapped, back }), over]);
    return 'CLOSE' as const;
  },
  { back: false },
);
LevelRushPopup.example = { challengeId: '', startLevel: 1, goalLevel: 5, endsAt: 0, stars: [] };

async function prepare(host: Host): Promise<Challenge | undefined> {
  let isThrough = false;
  host.own(() => isThrough || log.info('Parent controller stopped.'));
  let challenge: Challenge | undefined;
  const failed = (reason: string) =>
    logEvent(host, 'LEVEL_RUSH_PROGRESS_POPUP_IMPRESSION_FAIL', { reason, challenge_id: challenge?.challengeId ?? '' });
  try {
    challenge = await host.ask(levelRush);
    const hasCome = await fetchAssets(host, 'LevelRush');
    if (!hasCome) failed('ASSETS');
    else if (!challenge) failed('NO_CHALLENGE');
    return hasCome ? challenge : undefined;
  } catch (error) {
    if (!host.ended) failed('ERROR');
    throw error;
  } finally {
    isThrough = !host.ended;
  }
}

/** A rush that opens by itself, and then doesn't, is none of the player's trouble. */
async function visit(host: Host, { byItself = false }: { readonly byItself?: boolean } = {}): Promise<void> {
  const challenge = await covered(host, prepare);
  if (challenge) await host.show(LevelRushPopup, challenge);
  else if (!byItself) await host.show(GenericErrorPopup, troubles.featureUnavailable);
}
/** A star that is being taken is seen through, even if the rush is switched off meanwhile. */
export const openLevelRush = sessionVisit(visit);
