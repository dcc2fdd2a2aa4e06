import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { GlimCards } from '../glim-cards/api.ts';
import { openGallery } from './gallery.ts';

export default feature({ always: [answer(GlimCards, { openGallery })] });
