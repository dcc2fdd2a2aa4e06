/** Scenes that the club's mascot plays. */
export const clubVideos = ['FIRST_VIDEO', 'SECOND_VIDEO', 'THIRD_VIDEO', 'FOURTH_VIDEO', 'FIRST_TIME_IN_CLUB', 'WELCOME_CLUB'] as const;
export type ClubTutorialVideo = (typeof clubVideos)[number];
