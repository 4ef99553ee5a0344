import { Canvas, Picture, Skia } from '@shopify/react-native-skia';
import { View } from 'react-native';
import { useDerivedValue, type SharedValue } from 'react-native-reanimated';

import type { CropView } from '../crop-geometry';
import type { Rect, Size } from '../scene/geometry';
import { drawFrame, type StageContent } from './draw-frame';

export interface StageCanvasProps {
  size: Size;
  content: StageContent;
  cropView: SharedValue<CropView>;
  cropFrame: SharedValue<Rect>;
  label: string;
}

export function StageCanvas({ size, content, cropView, cropFrame, label }: StageCanvasProps) {
  const picture = useDerivedValue(() => {
    const recorder = Skia.PictureRecorder();
    const bounds = Skia.XYWHRect(0, 0, size.width, size.height);
    drawFrame(recorder.beginRecording(bounds), content, cropView.get(), cropFrame.get());
    return recorder.finishRecordingAsPicture();
  });
  return (
    <View accessible accessibilityLabel={label} testID="media-editor-canvas" style={size}>
      <Canvas style={{ flex: 1 }}>
        <Picture picture={picture} />
      </Canvas>
    </View>
  );
}
