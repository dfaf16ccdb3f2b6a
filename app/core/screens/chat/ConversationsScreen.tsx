import { observer } from 'mobx-react-lite';
import { memo } from 'react';
import { tr } from '../../localization/tr.ts';
import type { Conversation } from '../../models/Conversation.ts';
import { ConversationItem } from '../../widgets/chat/ConversationItem.tsx';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { NearScreen } from '../../widgets/lists/NearScreen.tsx';
import { ReadList } from '../../widgets/lists/ReadList.tsx';
import { SlidingRow } from '../../widgets/lists/SlidingRow.tsx';
import { useStateObject } from '../../widgets/useStateObject.ts';
import { ConversationsProvider } from './ConversationsProvider.ts';
import styles from './ConversationsScreen.module.css';

/** List of the user's chats. */
export const ConversationsScreen = observer(function ConversationsScreen() {
  const chats = useStateObject(() => new ConversationsProvider());
  return (
    <BaseScaffold title={tr('msgs')} height={90}>
      <ReadList
        reading={chats.reading}
        items={chats.conversations}
        more={chats.reading.value}
        empty={tr('no_chats_yet')}
        className={styles.list}
      >
        {(conversation) => <Row key={conversation.uid} chats={chats} conversation={conversation} />}
      </ReadList>
    </BaseScaffold>
  );
});

/** Memoized, so that a new message only renders the row of its chat. */
const Row = memo(function Row({ chats, conversation }: { chats: ConversationsProvider; conversation: Conversation }) {
  return (
    <NearScreen className={styles.place}>
      <Actions chats={chats} conversation={conversation} />
    </NearScreen>
  );
});

const Actions = observer(function Actions({
  chats,
  conversation,
}: {
  chats: ConversationsProvider;
  conversation: Conversation;
}) {
  return (
    <SlidingRow actions={[{ icon: 'states/bin', label: tr('delete'), onClick: () => chats.deleteChat(conversation) }]}>
      <ConversationItem conversation={conversation} onTap={() => chats.open(conversation)} />
    </SlidingRow>
  );
});
