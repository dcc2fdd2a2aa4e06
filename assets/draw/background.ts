import { darker, lighter, mix } from './colours.ts';
import { alps } from './scenery/alps.ts';
import { attic } from './scenery/attic.ts';
import { avenue } from './scenery/avenue.ts';
import { barn } from './scenery/barn.ts';
import { beach } from './scenery/beach.ts';
import { boulevard } from './scenery/boulevard.ts';
import { bowling } from './scenery/bowling.ts';
import { candy } from './scenery/candy.ts';
import { canyon } from './scenery/canyon.ts';
import { castle } from './scenery/castle.ts';
import { cave } from './scenery/cave.ts';
import { circuit } from './scenery/circuit.ts';
import { city } from './scenery/city.ts';
import { clouds } from './scenery/clouds.ts';
import { courtyard } from './scenery/courtyard.ts';
import { desert } from './scenery/desert.ts';
import { diner } from './scenery/diner.ts';
import { disco } from './scenery/disco.ts';
import { fair } from './scenery/fair.ts';
import { farm } from './scenery/farm.ts';
import { forest } from './scenery/forest.ts';
import { harbour, quay } from './scenery/harbour.ts';
import { harvest } from './scenery/harvest.ts';
import { hotel } from './scenery/hotel.ts';
import { ice } from './scenery/ice.ts';
import { jungle } from './scenery/jungle.ts';
import { kitchen } from './scenery/kitchen.ts';
import { larder } from './scenery/larder.ts';
import { manor } from './scenery/manor.ts';
import { meadow } from './scenery/meadow.ts';
import { mousehole } from './scenery/mousehole.ts';
import { ocean } from './scenery/ocean.ts';
import { outback } from './scenery/outback.ts';
import { pagoda } from './scenery/pagoda.ts';
import { pond } from './scenery/pond.ts';
import { rampart } from './scenery/rampart.ts';
import { ring } from './scenery/ring.ts';
import { riverside } from './scenery/riverside.ts';
import { rooftops } from './scenery/rooftops.ts';
import { ruins } from './scenery/ruins.ts';
import { savanna } from './scenery/savanna.ts';
import { space } from './scenery/space.ts';
import { stadium } from './scenery/stadium.ts';
import { stage } from './scenery/stage.ts';
import { tavern } from './scenery/tavern.ts';
import { tourney } from './scenery/tourney.ts';
import { vault } from './scenery/vault.ts';
import { village } from './scenery/village.ts';
import { volcano } from './scenery/volcano.ts';
import { workshop } from './scenery/workshop.ts';
import { wreck } from './scenery/wreck.ts';
import { box } from './shapes.ts';
import { lin, path, rad, type Svg, within } from './svg.ts';
import type { Light, Theme } from './theme.ts';
import { weatherOf } from './weather.ts';

type Ground = readonly [far: string, mid: string, near: string];
interface Scenery {
  readonly draw: (theme: Theme, width: number, height: number, seed: number) => Svg;
  /** Its colours by day, before the light falls on them. */
  readonly ground: (light: Light) => Ground;
}
const natural = (draw: Scenery['draw'], ...ground: Ground): Scenery => ({ draw, ground: () => ground });
/** In the colours of the machine: walls and rocks, and the shadows of sceneries whose painter knows the colour of each thing. */
const tinted = (draw: Scenery['draw'], paler = 0): Scenery => ({
  draw,
  ground: ({ panel: [light, dark] }) => [
    lighter(light, paler),
    lighter(mix(light, dark, 0.6), paler * 0.7),
    lighter(darker(dark, 0.3), paler * 0.4),
  ],
});

export const sceneries = {
  candy: { draw: candy, ground: ({ panel: [light] }) => [lighter(light, 0.5), lighter(light, 0.25), light] },
  castle: tinted(castle, 0.35),
  cave: tinted(cave),
  city: tinted(city, 0.12),
  desert: natural(desert, '#f0b05c', '#d88438', '#8c4424'),
  ice: natural(ice, '#a8dcf8', '#6aaee8', '#2a62b0'),
  jungle: natural(jungle, '#3fa85a', '#1f7e46', '#0b442e'),
  meadow: natural(meadow, '#9ad85a', '#5cb83a', '#1f7a2e'),
  ocean: { draw: ocean, ground: ({ sky }) => [sky[1], sky[2], sky[3]] },
  stage: natural(stage, '#e8a058', '#a8582c', '#48182a'),
  alps: tinted(alps),
  attic: tinted(attic),
  avenue: tinted(avenue),
  barn: tinted(barn),
  beach: tinted(beach),
  boulevard: tinted(boulevard),
  bowling: tinted(bowling),
  canyon: tinted(canyon),
  circuit: tinted(circuit),
  clouds: tinted(clouds),
  courtyard: tinted(courtyard),
  diner: tinted(diner),
  disco: tinted(disco),
  fair: tinted(fair),
  farm: tinted(farm),
  forest: tinted(forest),
  harbour: tinted(harbour),
  harvest: tinted(harvest),
  hotel: tinted(hotel),
  kitchen: tinted(kitchen),
  larder: tinted(larder),
  manor: tinted(manor),
  mousehole: tinted(mousehole),
  outback: tinted(outback),
  pagoda: tinted(pagoda),
  pond: tinted(pond),
  quay: tinted(quay),
  rampart: tinted(rampart),
  ring: tinted(ring),
  riverside: tinted(riverside),
  rooftops: tinted(rooftops),
  ruins: tinted(ruins),
  savanna: tinted(savanna),
  space: tinted(space),
  stadium: tinted(stadium),
  tavern: tinted(tavern),
  tourney: tinted(tourney),
  vault: tinted(vault),
  village: tinted(village),
  volcano: tinted(volcano),
  workshop: tinted(workshop),
  wreck: tinted(wreck),
} satisfies Record<string, Scenery>;
export type SceneryName = keyof typeof sceneries;

/** The theme's world at any size, its corners darker. */
export function background(theme: Theme, width: number, height: number): Svg {
  const all = box(0, 0, width, height);
  const edge = darker(theme.near, 0.55);
  return within(
    all,
    path(all, { fill: lin(theme.sky) }),
    sceneries[theme.scenery].draw(theme, width, height, theme.seed),
    weatherOf(theme, width, height, theme.seed),
    path(all, {
      fill: rad(
        [
          [edge, 0, 0],
          [edge, 0.6, 0],
          [edge, 1, 0.55],
        ],
        [0.5, 0.48, 0.78],
      ),
    }),
  );
}
