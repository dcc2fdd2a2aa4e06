import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { build, button, counted, fetchAssets, label, sceneView } from '../../../framework/views/view.ts';
import { showFeatureWidget } from '../../../framework/widgets/widget.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { shareOf } from '../../../runtime/numbers.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { featurePreview } from '../../shared/lobby-feature-preview/api.ts';
import { GlimCity } from './api.ts';
import { openArena } from './arena.ts';
import { type CityState, fuelLevel } from './model.ts';
import { city, energyReward, loadCityState } from './state.ts';
import { nightTown } from './theme.ts';

const Preview = sceneView('GlimCity/FeaturePreview/sceneDynamicFrameGlimCity.object', {
  play: counted(button('playButton')),
  houses: label('housesTxt'),
});

const built = ({ factories }: CityState) => {
  const levels = factories.flatMap((factory) => factory.levels);
  return { lit: levels.filter(({ isActive }) => isActive).length, all: levels.length };
};

/** How full the energy is, or that a district has made something. */
const widget = (host: Host): void =>
  showFeatureWidget(
    host,
    { type: 'GLIM_CITY', title: 'city_title', logo: 'GlimCity/Widget/beaver', theme: nightTown, open: (me) => me.ask(GlimCity.openArena) },
    mapped(host.get(city), (state) => {
      if (!state) return undefined;
      const ready = state.factories.filter(({ producedRewards }) => producedRewards.length > 0).length;
      const cap = fuelLevel(state.fuel)?.cap ?? 0;
      const energy = { progress: shareOf(state.energyValue, cap), counter: `${state.energyValue}/${cap}` };
      return ready > 0 ? { action: words(host, 'arena_collect'), dot: ready } : energy;
    }),
  );

/** The city's window between the machines of the hall. */
const preview = (host: Host): void =>
  stateSwitch(
    host,
    mapped(host.get(city), (state) => state !== undefined),
    (me, isThere) =>
      isThere &&
      featurePreview({
        type: 'GLIM_CITY',
        async show(shown: Host, into: SceneNode) {
          const view = await build(shown, Preview, into);
          shown.get(city).watch(shown, (state) => {
            const { lit, all } = state ? built(state) : { lit: 0, all: 0 };
            view.houses.text = words(shown, 'city_houses', lit, all);
          });
          shown.on(view.play.tapped, () => shown.ask(GlimCity.openArena));
        },
      })(me),
  );

/** Lobby and machine have better things to do when they open. */
const fetchAheadMs = 8000;

export default feature({
  always: [
    answer(GlimCity, {
      openArena: async (host) => (await openArena(host)) ?? false,
    }),
    energyReward,
    async (host) => {
      widget(host);
      preview(host);
      await loadCityState(host);
      await host.delay(fetchAheadMs);
      await fetchAssets(host, 'GlimCity'); // or the first visit would wait for them
    },
  ],
});
