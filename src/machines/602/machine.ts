import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpotPick } from '../../machine/kit/jackpot-pick.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { pickRound } from '../../machine/kit/pick-round.ts';
import { precog } from '../../machine/kit/precog.ts';
import { winMultiplier } from '../../machine/kit/win-multiplier.ts';
import { machine } from '../../machine/machine.ts';
import { linesWin, milestonesEnvelope } from './envelope.ts';
import { fortuneMode, fortuneModeLines, regularModeToFortuneModeIconIdMap } from './fortune-mode.ts';
import { freeSpinsCounter } from './free-spins-counter.ts';

const [basket, teapot] = [13, 14];

/** Fortune cookies for everybody, and for who bets more twice as many lines in a golden frame. */
export const m602 = machine(602, {
  fields: [{ reels: 5, rows: 4, lines: fortuneModeLines }],
  pictures: {
    [basket]: 'basket',
    [teapot]: 'golden-teapot',
    ...Object.fromEntries(Object.values(regularModeToFortuneModeIconIdMap).map((icon, i) => [icon, `golden-${i + 1}`])),
  },
  panel: { messages: ['machine_cookie_message_0', 'machine_cookie_message_1', 'machine_cookie_message_2'], linesWin },
  features: {
    fortuneMode, // first: it decides how many lines count
    jackpots: jackpots(usualTiers, { fadeCoefficient: 0.8, fallsByLuck: false }),
    randomMultiplier: winMultiplier(),
    cookieBasket: pickRound({ name: 'cookieBasket', icon: basket, closed: '602/cookie', lost: '602/crumbs' }),
    teaHouse: jackpotPick({ icon: teapot, picture: '602/teapot' }),
    freeSpins: freeSpins({ counter: false }),
    freeSpinsCounter,
    milestonesEnvelope,
    precog: precog(),
    megaWin: megaWin(),
  },
});
