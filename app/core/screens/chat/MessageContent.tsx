import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import type { ChatMessage } from '../../models/ChatMessage.ts';
import type { ContentProps } from './contents/ContentProps.ts';
import { FileCard } from './contents/FileCard.tsx';
import { Photo } from './contents/Photo.tsx';
import { PlaceCard } from './contents/PlaceCard.tsx';
import { TextBubble } from './contents/TextBubble.tsx';
import { VideoTile } from './contents/VideoTile.tsx';
import { VoiceClip } from './contents/VoiceClip.tsx';

/** Components by the second part of the message type, such as `IMAGE` for `USER_IMAGE` and `SYSTEM_IMAGE`. */
const componentsByType: Record<string, ComponentType<ContentProps>> = {
  IMAGE: Photo,
  VIDEO: VideoTile,
  VOICE: VoiceClip,
  AUDIO: VoiceClip,
  LOCATION: PlaceCard,
  FILE: FileCard,
};

export const hasContent = ({ messageContent }: ChatMessage) => messageContent !== undefined && messageContent !== '';

export const MessageContent = observer(function MessageContent(props: ContentProps) {
  const Content = componentsByType[props.item.chatMessage.messageType?.split('_')[1] ?? ''] ?? TextBubble;
  return <Content {...props} />;
});
