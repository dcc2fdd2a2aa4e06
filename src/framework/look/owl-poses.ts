/** What the mascot does besides breathing and looking about. */
export const owlPoses = ['rests', 'nods', 'waves', 'points', 'listens', 'cheers'] as const;
export type OwlPose = (typeof owlPoses)[number];
