/** The fill patterns. A map holds each image once, however many layers name it. */
export const MapImages: Record<string, number> = {
  dangerArea: require('@/assets/imgs/missionPlanning/dangerArea.png'),
  noFly: require('@/assets/imgs/missionPlanning/noFly.png'),
};
