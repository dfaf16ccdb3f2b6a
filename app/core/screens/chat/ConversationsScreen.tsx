import { observer } from 'mobx-react-lite';
import { memo } from 'react';
import { tr } from '../../localization/tr.ts';
import type { Conversation } from '../../models/Conversation.ts';
import { ConversationItem } from '../../widgets/chat/ConversationItem.tsx';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { AsyncList } from '../../widgets/lists/AsyncList.tsx';
import { RenderWhenNear } from '../../widgets/lists/RenderWhenNear.tsx';
import { SwipeableRow } from '../../widgets/lists/SwipeableRow.tsx';
import { useStateObject } from '../../widgets/useStateObject.ts';
import { ConversationsProvider } from './ConversationsProvider.ts';
import styles from './ConversationsScreen.module.css';

/** List of the user's chats. */
export const ConversationsScreen = observer(function ConversationsScreen() {
  const chats = useStateObject(() => new ConversationsProvider());
  return (
    <BaseScaffold title={tr('msgs')} height={90}>
      <AsyncList
        data={chats.loadedPages}
        items={chats.conversations}
        nextPages={chats.loadedPages.value}
        emptyText={tr('no_chats_yet')}
        className={styles.list}
      >
        {(conversation) => <Row key={conversation.uid} chats={chats} conversation={conversation} />}
      </AsyncList>
    </BaseScaffold>
  );
});

/** Memoized, so that a new message only renders the row of its chat. */
const Row = memo(function Row({ chats, conversation }: { chats: ConversationsProvider; conversation: Conversation }) {
  return (
    <RenderWhenNear className={styles.place}>
      <Actions chats={chats} conversation={conversation} />
    </RenderWhenNear>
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
    <SwipeableRow
      actions={[{ icon: 'states/bin', label: tr('delete'), onClick: () => chats.deleteChat(conversation) }]}
    >
      <ConversationItem conversation={conversation} onTap={() => chats.open(conversation)} />
    </SwipeableRow>
  );
});
