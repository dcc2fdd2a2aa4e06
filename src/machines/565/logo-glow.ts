import { feature } from '../../machine/machine.ts';
import { set } from '../../machine/screen.ts';

export const logoGlowAnimId = 'logo_glow_anim';
const show = () => set(logoGlowAnimId, 'show');

/** The sign glows as long as free spins last. */
export const logoGlow = feature({
  play: { freeSpinsBegin: show, freeSpinsRestore: show, freeSpinsEnd: () => set(logoGlowAnimId, 'hide') },
});
