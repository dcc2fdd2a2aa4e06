/** For scenes of other features that draw cards in a way of their own. */

export { cardGleam, cardMarks } from '../card-face.ts';
