import { firework } from '../../../../assets/draw/light.ts';
import { art, drawing, icon } from '../../../../assets/package.ts';

const fireworks = drawing(200, 200, () => firework(100, 100, 92, '#ffd86a'), { over: 0 });

export default art('MegaWin', { pictures: { trophy: icon('trophy', 256), fireworks } });
