const counted = (count: number, name: string) =>
  count > 0 ? [`${count} unsynced ${name}${count > 1 ? 's' : ''}`] : [];

/** "2 unsynced missions and 1 unsynced file"; empty when there is neither. */
export const describeUnsynced = (missions: number, files: number): string =>
  [...counted(missions, 'mission'), ...counted(files, 'file')].join(' and ');
