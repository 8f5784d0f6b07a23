import { isEqual } from 'es-toolkit';
import { type ReactNode, useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { LayerBoundary } from '@/features/map/components/layers/LayerBoundary';
import { getMapDataLayers } from '@/features/map/selectors/mapStyle';
import { NoticeLayerMode, NoticeLayerStatus } from '@/features/map/types';
import { getNoticeMapDataLayers, resolveNoticeLayerStatus, resolveReadyMode } from '../../rules/mapLayers';
import type { Notice } from '../../types';
import { NoticeFallbackLayer } from './NoticeFallbackLayer';
import { NoticeMapLayer } from './NoticeMapLayer';

type BoundaryProps = { notices: Notice[]; sourceId: string; onError: () => void; children: ReactNode };

const NoticeLayerErrorBoundary = ({ notices, sourceId, ...guard }: BoundaryProps) => (
  <LayerBoundary {...guard} fallback={<NoticeFallbackLayer notices={notices} id={`${sourceId}-error-fallback`} />} />
);

type Props = { notices: Notice[]; id?: string; onStatusChange?: (status: NoticeLayerStatus) => void };

/** Draws notices in the organisation's style, or as outlines if that is not possible. */
export const NoticeMapLayerOrchestrator = ({ notices, id = 'aerowynd-notice-orchestrated', onStatusChange }: Props) => {
  const layers = getNoticeMapDataLayers(useSelector(getMapDataLayers));
  const inputs = { notices, layers };
  const [failedWith, setFailedWith] = useState<typeof inputs>();
  const [attempt, setAttempt] = useState(0);
  // Compared by value: a parent that creates a new list after each status would otherwise cause an endless loop.
  if (failedWith && !isEqual(failedWith, inputs)) {
    setFailedWith(undefined);
    setAttempt(attempt + 1);
  }

  const status = failedWith ? NoticeLayerStatus.DEGRADED : resolveNoticeLayerStatus(notices, layers.length > 0);
  useEffect(() => {
    onStatusChange?.(status);
  }, [status, onStatusChange]);

  if (status === NoticeLayerStatus.EMPTY) return null;
  const isStyled = status === NoticeLayerStatus.READY && resolveReadyMode(notices) === NoticeLayerMode.SERVER;
  return (
    <NoticeLayerErrorBoundary key={attempt} notices={notices} sourceId={id} onError={() => setFailedWith(inputs)}>
      {isStyled ? (
        <NoticeMapLayer notices={notices} id={id} />
      ) : (
        <NoticeFallbackLayer notices={notices} id={`${id}-fallback`} />
      )}
    </NoticeLayerErrorBoundary>
  );
};
