type Fact = {
  /** As it was when the device last wrote its state. */
  written?: string;
  latest?: string;
  /** Said since then: a kill loses it, unless it had been sent. */
  open: string[];
  isNew: boolean;
};

/** What the crew did, and what of it the device has to keep. */
export const createDiary = () => {
  const facts = new Map<string, Fact>();
  return {
    facts,
    note: (name: string, value: string) => {
      const fact = facts.get(name);
      facts.set(name, { ...fact, latest: value, open: [...(fact?.open ?? []), value], isNew: true });
    },
    write: () => {
      for (const [name, { latest, isNew }] of facts)
        if (isNew) facts.set(name, { written: latest, latest, open: [], isNew: false });
    },
    kill: () => {
      for (const fact of facts.values()) Object.assign(fact, { latest: fact.written, isNew: false });
    },
    /** Whether the value may stand at the end. */
    allows: (name: string, value: string | undefined) => {
      const fact = facts.get(name);
      return !fact || value === fact.written || (value !== undefined && fact.open.includes(value));
    },
  };
};

export type Diary = ReturnType<typeof createDiary>;
