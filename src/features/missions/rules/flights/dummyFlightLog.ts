import dayjs from 'dayjs';

export const createDummyFlightLogFileName = (): string => {
  const now = dayjs();
  return `DJIFlightRecord_${now.format('YYYY-MM-DD')}_[${now.format('HH-mm-ss')}].txt`;
};
