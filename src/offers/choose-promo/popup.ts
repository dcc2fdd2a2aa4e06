/*
 * Shows the poll in which a player votes for promotions, and sends the vote. Opening first asks
 * the server for the poll and gives up if there is none, if the player has voted or if the
 * background doesn't load. The popup then keeps the ticks in one local value, which the rules in
 * choices.ts replace at each tap and from which the rows and buttons are redrawn. It waits for OK,
 * the mascot or the end of the poll, and changes to its thanks once a vote has gone through.
 */
import { busy } from '../../framework/popups/busy.ts';
import { popup } from '../../framework/popups/popup.ts';
import { showTip } from '../../framework/toolkit/tooltip.ts';
import { showTimer, timerParts } from '../../framework/views/kit-views.ts';
import { Pictures } from '../../framework/views/pictures.ts';
import { rows } from '../../framework/views/rows.ts';
import { button, closes, counted, holder, label, list, picture, sceneView, states } from '../../framework/views/view.ts';
import { at } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { logEvent } from '../../runtime/server.ts';
import { words } from '../../runtime/words.ts';
import { ChoosePromo, type ChoosePromoResult } from './api.ts';
import { nextStop, noTicks, stopBefore, tick } from './choices.ts';
import { type Choice, type Poll, PromoServer } from './server.ts';

const log = logger('ChoosePromoPopup', Category.FEATURE);

const ChoiceView = sceneView('ChoosePromo/sceneChoice.object', {
  check: button('choiceBtn'),
  look: states('choice', 'free', 'checked'),
  picture: picture('choicePicture', 'fit'),
  title: label('choiceTxt'),
  line: label('choiceLineTxt'),
});
/** Units, with the gap to the next. */
const defaultColumnWidth = 236;

const ChoosePromoPopup = popup(
  'ChoosePromo/sceneChoosePromo@.object',
  {
    ...timerParts,
    phase: states('phase', 'vote', 'thanks'),
    background: picture('backgroundHolder'),
    choices: list('choicesList'),
    left: button('leftBtn'),
    right: button('rightBtn'),
    more: holder('morePromotions'),
    rule: label('ruleTxt'),
    ok: counted(button('okBtn')),
    mascot: counted(button('mascotBtn')),
    info: counted(button('infoBtn')),
    close: counted(closes('closeBtn', 'CLOSED')),
    done: closes('doneBtn', 'CLOSED'),
  },
  async (view, poll: Poll, host) => {
    // OK needs exactly this many ticks. With a limit of 3 and only two choices it could never be
    // enabled, hence the cap.
    const limit = Math.min(poll.choicesLimit, poll.choices.length);
    view.background.picture = poll.background;
    view.rule.text = words(host, limit === 1 ? 'choosePromo_one' : 'choosePromo_some', limit);
    view.timer.visible = poll.endsAt < Infinity;
    if (view.timer.visible) showTimer(host, view, poll.endsAt);

    let ticks = noTicks;
    // Holds the looks of the rows that exist now, by choice id. A row takes itself out when it
    // ends, so showTicks doesn't write to a row that is gone.
    const looks = new Map<string, { state: string }>();
    const showTicks = () => {
      for (const [id, look] of looks) look.state = ticks.ticked.includes(id) ? 'checked' : 'free';
      view.ok.enabled = ticks.okBtnEnabled;
      view.mascot.enabled = ticks.mascotBtnEnabled;
    };
    const choices = rows(host, view.choices, ChoiceView, (choice, { id, title, line, picture: address }: Choice, me) => {
      looks.set(id, choice.look as { state: string });
      me.own(() => looks.delete(id));
      choice.title.text = words(host, title);
      choice.line.text = words(host, line);
      choice.picture.picture = address;
      // A row may be made after ticks were set, so it needs the present state at once.
      showTicks();
    });
    choices.show(poll.choices);
    host.on(choices.tapped, ([, { id }]) => {
      ticks = tick(ticks, id, !ticks.ticked.includes(id), limit);
      showTicks();
    });

    const scroll = () => view.choices.contentOffset.x;
    const updateArrows = (position: number) => {
      view.left.visible = position > 1;
      // Five choices take 1180 units. In a window of 700 the last stop is 480, and the arrow goes
      // from 479 on: the one unit of slack, here and on the left, absorbs fractions.
      view.right.visible = position < poll.choices.length * defaultColumnWidth - view.choices.width - 1;
    };
    const go = (position: number) => {
      view.choices.scrollTo(position);
      view.more.visible = false;
      // Uses the target and not the present offset, so the arrows are right before the list has
      // arrived there.
      updateArrows(position);
    };
    // In a window of 700 the first tap goes from 0 to 8, where the third column, ending at 708, is
    // fully in view.
    host.on(view.right.tapped, () => go(nextStop(scroll(), view.choices.width, defaultColumnWidth, poll.choices.length)));
    host.on(view.left.tapped, () => go(stopBefore(scroll(), defaultColumnWidth)));
    host.on(view.choices.ranged, () => updateArrows(scroll()));
    updateArrows(0);
    // Must follow updateArrows(0), which decides whether anything lies to the right. The first use
    // of an arrow hides the hint, and nothing brings it back.
    view.more.visible = view.right.visible;
    host.on(view.info.tapped, () => showTip(host, view.info, words(host, 'choosePromo_info')));

    // A vote that fails leads back to the wait with the ticks kept, so the player can try again.
    // When the poll ends first, the popup closes and nothing is sent.
    for (let isSent = false; !isSent;) {
      const [what] = await host.choice({ ok: view.ok.tapped, mascot: view.mascot.tapped, late: at(poll.endsAt) });
      if (what === 'late') return 'CLOSED';
      isSent = await submit(host, poll, what === 'ok' ? ticks.ticked : []);
    }
    // The popup stays open with its thanks, and is left to the closing buttons.
    view.phase.state = 'thanks';
    return undefined;
  },
);

async function submit(host: Host, { pollId }: Poll, choiceIds: readonly string[]): Promise<boolean> {
  // The mascot button passes an empty list, and that alone marks the vote as the mascot's.
  const vote = { pollId, choiceIds: [...choiceIds], isMascotChoice: choiceIds.length === 0 };
  const answer = await busy(host, (me) => me.ask(PromoServer.vote, vote));
  if (!answer) return false;
  logEvent(host, 'CHOOSE_PROMO_VOTED', { poll_id: pollId, choice_ids: choiceIds.join() });
  // Listeners hear of the vote only after the server has answered it.
  host.publish(ChoosePromo.voted, vote);
  return true;
}

const wasNotShown = (why: string): ChoosePromoResult => (log.info(`The poll is not shown: ${why}`), 'WAS_NOT_SHOWN');

/** The picture behind the choices must have come first. */
async function loadBackground(host: Host, { background }: Poll): Promise<boolean> {
  if (!background) return false;
  const coming = host.get(Pictures).get(background, host);
  // A picture that fails to load comes out as undefined here, so it stops the popup but throws
  // nothing.
  return (await host.attempt(coming)) !== undefined;
}

/**
 * The cheap checks come before the picture is loaded. CLOSED says that the popup was up, not that
 * a vote was cast: it is also the result when the time ran out.
 */
export async function openChoosePromo(host: Host): Promise<ChoosePromoResult> {
  const { poll } = await host.ask(PromoServer.poll);
  if (!poll || poll.choices.length === 0) return wasNotShown('There is no poll');
  if (poll.hasVoted) return wasNotShown('User has already voted');
  if (!(await loadBackground(host, poll))) return wasNotShown('Background is not valid');
  await host.show(ChoosePromoPopup, poll);
  return 'CLOSED';
}
