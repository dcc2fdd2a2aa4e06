import { jar, jarFillings } from '../draw/jar.ts';
import { at } from '../draw/svg.ts';
import { drawEach, drawing, type Package } from '../package.ts';

export const coinJar: Package = {
  id: 'CoinJar',
  type: 'remote',
  lazy: true,
  pictures: {
    ...drawEach(jarFillings, 'CoinJar/jar-', (layers) => drawing(260, 300, () => jar(layers))),
    ...drawEach(jarFillings, 'CoinJar/badge-', (layers) => drawing(65, 75, () => at(0, 0, 0.25, jar(layers)))),
  },
};
