import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { seaChart, sailorsCase, shipsWheel } from './cabin.art.ts';
import { blackRing, velvetWall } from './inner-circle.art.ts';

export default [
  art('PlayersProfile', {
    pictures: {
      wheel: drawing(320, 320, shipsWheel, { over: 16 }),
      chart: drawing(860, 450, () => seaChart(860, 450), { maxScale: 1.5 }),
      case_big: symbolDrawing(150, sailorsCase),
      case_small: symbolDrawing(96, sailorsCase),
      card_wild: icon('joker', 120),
      home: icon('compass', 64),
      stash: symbolDrawing(64, sailorsCase),
      friends: icon('handshake', 80),
      support: icon('ring-buoy', 80),
      clan: icon('crossed-swords', 72),
      circle: symbolDrawing(80, blackRing),
    },
  }),
  art('PRAS/Benefits', {
    pictures: {
      ring: symbolDrawing(300, blackRing),
      velvet: drawing(860, 450, () => velvetWall(860, 450), { maxScale: 1.5 }),
      time: icon('hourglass-done', 80),
      news: icon('rolled-up-newspaper', 80),
      packs: icon('money-bag', 80),
      host: icon('bellhop-bell', 80),
      gift: icon('wrapped-gift', 80),
    },
  }),
];
