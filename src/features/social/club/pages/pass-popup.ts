import { popup } from '../../../../framework/popup.ts';
import { closes, holder, label } from '../../../../framework/view.ts';
import { tween } from '../../../../runtime/steps.ts';
import { commas, plural, words } from '../../../../runtime/words.ts';

const countMs = 500;

export interface AdditionalPass {
  readonly daysInClub: number;
  /** Left of the pass that the player had. */
  readonly daysInSecondPass: number;
  readonly clubPoints: number;
  readonly userName: string;
}

/** Greets a member who has got another pass: the days of both are added up before their eyes. */
export const AdditionalPassPopup = popup(
  'GlimClub/Popups/sceneAdditionalPassPopup@.object',
  {
    userName: label('userNameTxt'),
    timer: holder('timerContainer'),
    counter: label('counterTxt'),
    newDays: label('bigPassCardTxt'),
    newDaysWord: label('bigPassCardDaysTxt'),
    oldDays: label('secondPassCardTxt'),
    oldDaysWord: label('secondPassCardDaysTxt'),
    points: label('clubPointsTxt'),
    show: closes('showMeTheClubBtn', 'CLOSE'),
  },
  (view, { daysInClub, daysInSecondPass, clubPoints, userName }: AdditionalPass, host) => {
    const newDays = daysInClub - daysInSecondPass;
    const inDays = (days: number) => plural(host, 'glimClub_count_{0}', days);
    view.userName.text = userName;
    view.newDays.text = String(newDays);
    view.newDaysWord.text = plural(host, 'glimClub_days_{0}', newDays);
    view.oldDays.text = String(daysInSecondPass);
    view.oldDaysWord.text = plural(host, 'glimClub_days_{0}', daysInSecondPass);
    view.points.text = words(host, 'glimClub_points', commas(clubPoints));
    view.counter.text = inDays(daysInSecondPass);
    const countUp = tween(countMs, (part) => (view.counter.text = inDays(Math.round(daysInSecondPass + newDays * part))));
    host.start(async (me) => {
      await me.next(view.timer.raised('start_count_days'));
      await me.animate(countUp);
    });
  },
);
AdditionalPassPopup.example = { daysInClub: 42, daysInSecondPass: 12, clubPoints: 1234, userName: 'Robin' };
