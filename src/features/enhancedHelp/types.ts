export type EnhancedHelp = {
  screen: string;
  helpTitle: string;
  helpText: string;
};

/** `enhancedHelp` is absent until the first fetch. */
export type EnhancedHelpState = { enhancedHelp?: EnhancedHelp[] };

export const initialEnhancedHelpState: EnhancedHelpState = {};
