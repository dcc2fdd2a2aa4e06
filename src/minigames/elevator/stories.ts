import { skipTutorial } from '../../framework/tutorial/progress.ts';
import { revealWidget } from '../../framework/widgets/reveal.ts';
import { clock } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import type { Player } from '../../stand-in/player.ts';
import { type Story, stories } from '../../stand-in/story.ts';
import { actTutorial } from './act-challenge.ts';
import { Elevator } from './api.ts';
import { TicketPopup } from './as-sku.ts';
import { castleRide } from './settings.ts';
import { holdRide, meetBomb } from './stand-in.ts';
import { CooldownPopup } from './widget.ts';

async function rides(host: Host): Promise<void> {
  await skipTutorial(host, actTutorial, 'Local'); // its tip would lie on the doors
  await host.ask(Elevator.start, { ...castleRide, activationSource: 'REWARD' });
}
const at = (level: number): Story => ({ given: (player: Player) => holdRide(player, 'FREEMIUM', level), opens: rides, sees: 'levelTxt' });

export default stories(
  { isAlone: true, closes: ['closeBtn'] },
  {
    intro: { ...at(0), sees: 'startBtn', closes: ['startBtn', 'closeBtn'] },
    floor: at(2),
    'a golden floor': at(3),
    'one more door': { ...at(3), taps: ['doorBtn'], sees: 'noThanksBtn', closes: ['noThanksBtn', 'closeBtn'] },
    'grab and go': { ...at(8), taps: ['grabAndGoBtn'], sees: 'okBtn' },
    'the top': at(9),
    // Who left at a bomb finds it again by themselves.
    'ride on': { given: meetBomb, sees: 'rideOnBtn', closes: ['exitBtn'] },
    bomb: { given: meetBomb, taps: ['rideOnBtn'], sees: 'giveUpBtn', mustBePlayed: true },
    'beside the reels': {
      machine: 664,
      opens: (host) => revealWidget(host, 'SHINY_GLIM_SHOW_CASTLE_MINIGAME'),
      sees: 'IconSizeFitter',
      isInRoom: true,
      closes: [],
    },
    rests: { opens: (host) => host.show(CooldownPopup, { ...castleRide, activationTime: clock.now() + 8_000_000 }), sees: 'timeTxt' },
    ticket: { opens: (host) => host.show(TicketPopup, 1), sees: 'playBtn', closes: ['laterBtn'] },
  },
);
