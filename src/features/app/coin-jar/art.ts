import { at } from '../../../../assets/draw/svg.ts';
import { art, drawEach, drawing } from '../../../../assets/package.ts';
import { jar, jarFillings } from './jar.art.ts';

export default art('CoinJar', {
  pictures: {
    ...drawEach(jarFillings, 'jar-', (layers) => drawing(260, 300, () => jar(layers))),
    ...drawEach(jarFillings, 'badge-', (layers) => drawing(65, 75, () => at(0, 0, 0.25, jar(layers)))),
  },
});
