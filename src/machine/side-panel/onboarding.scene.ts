import { scene } from '../../engine/scenes/source.ts';
import { mask } from '../../framework/look/mask.ts';

export default [
  scene('MachineSidePanel/Tutorial/sceneMaskTabSmall@.object', mask('maskTabItem')),
  scene('MachineSidePanel/Tutorial/sceneMaskTab@.object', mask('maskTab')),
  scene('MachineSidePanel/Tutorial/sceneMaskContent@.object', mask('maskContent')),
];
