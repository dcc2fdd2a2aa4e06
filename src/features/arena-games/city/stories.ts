import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { scrollGamesTable } from '../../../lobby/hall/api.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { reaches } from '../../../runtime/observable.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { hours } from '../../../stand-in/time.ts';
import { featurePreviews } from '../../shared/lobby-feature-preview/api.ts';
import { Notes, openArena } from './arena.ts';
import { BuiltPopup, designTutorial } from './buildings.ts';
import { openFuelMenu } from './fuel.ts';
import { factoryOf } from './model.ts';
import { cityOf } from './stand-in.ts';
import { city, loadCityState } from './state.ts';

/** Half a city: one factory works, one has stopped and made something, one has only begun. */
function halfBuilt(player: Player): void {
  const { factories } = cityOf(player);
  cityOf(player).energy = 70;
  Object.assign(factories.COINS, { skins: ['classic', 'neon', 'garden', 'classic'], since: clock.now() - hours(0.7), fuelled: 4 });
  Object.assign(factories.GEMS, { skins: ['garden', 'classic', 'neon'], since: clock.now() - hours(5), fuelled: 4 });
  Object.assign(factories.CARDS, { skins: ['classic'] });
}
async function opens(host: Host): Promise<void> {
  await skipTutorial(host, designTutorial, 'Remote');
  host.get(Notes).GlimCityOnboarded = true;
  await openArena(host);
}

export default stories(
  { given: halfBuilt, opens, isAlone: true, sees: 'openBuildingBtn', closes: ['closeBtn'] },
  {
    city: { sees: 'amountTxt' },
    dark: (player) => void Object.values(cityOf(player).factories).forEach((factory) => (factory.skins = [])),
    buildings: { taps: ['buildingsBtn'], sees: 'countTxt', closes: ['closeBtn', 'closeBtn'] },
    design: {
      given(player) {
        halfBuilt(player);
        cityOf(player).energy = 200; // enough for whichever house is first
      },
      taps: ['buildingsBtn', 'buildBtn'],
      sees: 'confirmBtn',
      closes: ['closeBtn', 'closeBtn'],
    },
    built: {
      async opens(host) {
        const state = await loadCityState(host);
        const buildings = factoryOf(state!, 'CARDS')!.levels.slice(0, 1);
        await host.show(BuiltPopup, { text: 'House 1 of the Funfair district shines!', buildings, capDelta: 30 });
      },
      sees: 'energyCapTxt',
      closes: ['okBtn'],
    },
    energy: { opens: (host) => openFuelMenu(host), sees: 'optionTxt' },
    'energy for a district': { opens: (host) => openFuelMenu(host, 'CARDS'), sees: 'fillNameTxt' },
    explained: { opens: (host) => openArena(host), sees: 'ruleTxt', closes: ['okBtn', 'closeBtn'] },
    'in the hall': {
      async opens(host) {
        await reaches(host, host.get(city), (state) => state !== undefined);
        await reaches(host, host.get(featurePreviews), (all) => all.some(({ type }) => type === 'GLIM_CITY'));
        scrollGamesTable(host, { itemId: 'preview GLIM_CITY', isImmediate: true });
      },
      sees: 'housesTxt',
      isInRoom: true,
      closes: [],
    },
  },
);
