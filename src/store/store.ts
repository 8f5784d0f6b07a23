import { combineReducers, configureStore, Tuple } from '@reduxjs/toolkit';
import createSagaMiddleware from 'redux-saga';
import { app } from '@/core/app';
import { withStoredState } from './loadState';
import { persistStore } from './persistence';
import { reducers } from './reducers';
import { root } from './rootSaga';

const saga = createSagaMiddleware();

export const store = configureStore({
  reducer: withStoredState(combineReducers(reducers)),
  middleware: () => new Tuple(saga),
});

const { persistor, flush, whenLoaded } = persistStore(store);

export { persistor };

app.dispatch = store.dispatch;
app.flush = flush;

export const startMiddleware = () => saga.run(root, whenLoaded);
