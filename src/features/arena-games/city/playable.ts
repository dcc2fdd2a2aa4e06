import { switchFor } from '../../../stand-in/flags.ts';
import { operatorsStandIn } from '../../../stand-in/operators.ts';
import { newPlayer } from '../../../stand-in/player.ts';
import { minutes } from '../../../stand-in/time.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { type ArenaGame, explained } from '../../../tests/arena-game.ts';
import { asks } from '../../../tests/random-play.ts';
import { GlimCity } from './api.ts';
import cityScenes from './city.scene.ts';
import { glimCity } from './module.ts';
import { GlimCityServer } from './server.ts';
import { cityOf, glimCityStandIn } from './stand-in.ts';

export default {
  city: {
    modules: [glimCity],
    standIns: [glimCityStandIn, paymentPageStandIn, operatorsStandIn],
    scenes: cityScenes,
    won(player) {
      switchFor(player, { GlimCity: true });
      cityOf(player).energy = 9000; // enough for all that a player may do with it
    },
    opens: explained('glim-city-design', explained('glim-city-power', asks(GlimCity.openArena, undefined))),
    things(_, server) {
      const isWorking = server.change((player) => Object.values(cityOf(player).factories).some(({ fuelled, done }) => fuelled > done));
      return isWorking ? [{ name: 'half an hour', tap: async () => server.skip(minutes(31)) }] : [];
    },
    moves: /#(openBuildingBtn|buildBtn|confirmBtn|fastFuelBtn|rewardBtn)$|^half an hour$/,
    stays: /GlimCity\/Arena/,
    plays: GlimCityServer.upgradeFactory.path,
    isOver: (player) => player.coins > newPlayer().coins,
  },
} satisfies Record<string, ArenaGame>;
