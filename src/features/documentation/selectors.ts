import { getServerDocumentationState, type RootState } from '@/store/rootState';

export const getServerDocumentation = (state: RootState) => getServerDocumentationState(state).serverDocumentation;
