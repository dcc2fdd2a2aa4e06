/*
 * Provides the magnifying glass that marks wanted symbols on the reels.
 */
import { art, icon } from '../../../../assets/package.ts';

export default art('Collections', { pictures: { mark: icon('magnifying-glass-tilted-left', 96) } });
