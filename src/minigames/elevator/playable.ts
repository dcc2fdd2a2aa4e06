import { timeChallengesStandIn } from '../../features/events/time-challenges/stand-in.ts';
import { recovery } from '../../features/shared/recovery/module.ts';
import { recoveryStandIn } from '../../features/shared/recovery/stand-in.ts';
import { range } from '../../runtime/numbers.ts';
import { paymentPageStandIn } from '../../store/pages/stand-in.ts';
import { type MiniGame, asksOnce } from '../../tests/mini-game.ts';
import { heroGames } from '../hero-games/module.ts';
import { beginHeroGame, heroGamesStandIn } from '../hero-games/stand-in.ts';
import { Elevator } from './api.ts';
import { elevatorModule } from './module.ts';
import elevatorPopups from './popups.scene.ts';
import rideScenes from './ride.scene.ts';
import { castleRide } from './settings.ts';
import { elevatorStandIn, giveExtraPick, ridesOf } from './stand-in.ts';

export default {
  elevator: {
    modules: [recovery, heroGames, elevatorModule],
    standIns: [recoveryStandIn, elevatorStandIn, heroGamesStandIn, paymentPageStandIn, timeChallengesStandIn],
    scenes: [...rideScenes, ...elevatorPopups],
    won(player) {
      range(9).forEach(() => giveExtraPick(player)); // so that no bomb ends the ride
      beginHeroGame(player, castleRide.heroId);
    },
    opens: asksOnce(Elevator.start, { ...castleRide, activationSource: 'REWARD' }),
    isOver: (player) => ridesOf(player).held.length === 0,
    prizes: (player) => ridesOf(player).held.map(({ rewards }) => rewards),
  },
} satisfies Record<string, MiniGame>;
