/** What a phone has for advertisements, and pages have not. */
export const device = globalThis as Partial<Pick<Window, 'appLovinPlugin' | 'usercentricsPlugin'>>;

type Mediation = NonNullable<typeof device.appLovinPlugin>;
/** What has become of a film. */
export type AdEvent = Parameters<Parameters<Mediation['onEvent']>[0]>[0];
