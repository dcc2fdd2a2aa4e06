import { flyingIcon, trail } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene, trailScene } from '../../machine/kit/flying-icons.ts';
import type { Look } from '../../machine/look/parts.ts';

export const look: Look = (theme) => ({
  scenes: { [flyIconScene]: flyingIcon(`symbols/${theme}-runner`), [trailScene]: trail('#8ad8ff') },
});
