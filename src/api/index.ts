/** Every endpoint function, for sagas and screens. Each feature's file has its line here. */
export * from './authentication';
export { doRefreshToken, tryRefreshToken, updateAuthenticationTokens } from './client';
export * from './enhancedHelp';
export * from './missionPlanning';
export * from './missions';
export * from './notices';
export * from './organisations';
export * from './releaseFile';
export * from './settings';
export * from './userAuthorities';
