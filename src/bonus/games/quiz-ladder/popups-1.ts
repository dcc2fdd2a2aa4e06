/*
 * Builds the end popups of the second show from its skin.
 */
import { popupsOf } from './popups.ts';
import { skins } from './skins.ts';

export default popupsOf(skins[1]);
