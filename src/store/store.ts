import { combineReducers, configureStore, Tuple } from '@reduxjs/toolkit';
import createSagaMiddleware from 'redux-saga';
import { app } from '../core/app';
import { reducers } from './reducers';
import { root } from './rootSaga';

const saga = createSagaMiddleware();

export const store = configureStore({
  reducer: combineReducers(reducers),
  middleware: () => new Tuple(saga),
});

app.dispatch = store.dispatch;

export const startMiddleware = () => saga.run(root);
