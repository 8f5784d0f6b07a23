/**
 * Plays from a number of seeds and gives the faults, each with the seeds that show it. For minutes by hand:
 * REPLAY_RUNS=10000 REPLAY_SEED=1 npx jest replay
 */
export const playSeeds = async (usualRuns: number, play: (seed: number) => string[] | Promise<string[]>) => {
  const runs = Number(process.env.REPLAY_RUNS ?? usualRuns);
  const first = Number(process.env.REPLAY_SEED ?? Date.now() % 1e9);
  process.stdout.write(`replay: ${runs} runs from seed ${first}\n`);
  const failed: { [fault: string]: number[] } = {};
  for (let seed = first; seed < first + runs; seed++)
    for (const fault of await play(seed)) failed[fault] = [...(failed[fault] ?? []), seed];
  return failed;
};
