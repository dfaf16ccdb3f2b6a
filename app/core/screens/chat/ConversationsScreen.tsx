import { observer } from 'mobx-react-lite';
import { memo } from 'react';
import { tr } from '../../localization/tr.ts';
import type { Conversation } from '../../models/Conversation.ts';
import nothingYet from '../../theme/art/states/nothing-yet.svg';
import { ConversationItem } from '../../widgets/chat/ConversationItem.tsx';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { EmptyListText } from '../../widgets/lists/EmptyListText.tsx';
import { NearScreen } from '../../widgets/lists/NearScreen.tsx';
import { SlidingRow } from '../../widgets/lists/SlidingRow.tsx';
import { useStateObject } from '../../widgets/useStateObject.ts';
import { WhenRead } from '../../widgets/WhenRead.tsx';
import { ConversationsProvider } from './ConversationsProvider.ts';
import styles from './ConversationsScreen.module.css';

/** All chats of a person. */
export const ConversationsScreen = observer(function ConversationsScreen() {
  const chats = useStateObject(() => new ConversationsProvider());
  return (
    <BaseScaffold title={tr('msgs')}>
      <WhenRead reading={chats.reading}>{() => <Rows chats={chats} />}</WhenRead>
    </BaseScaffold>
  );
});

const Rows = observer(function Rows({ chats }: { chats: ConversationsProvider }) {
  const { conversations } = chats;
  if (conversations.length === 0) return <EmptyListText picture={nothingYet}>{tr('no_chats_yet')}</EmptyListText>;
  return (
    <ul className={styles.list}>
      {conversations.map((conversation) => (
        <Row key={conversation.uid} chats={chats} conversation={conversation} />
      ))}
    </ul>
  );
});

/** A new message draws the row of its chat alone. */
const Row = memo(function Row({ chats, conversation }: { chats: ConversationsProvider; conversation: Conversation }) {
  return (
    <li>
      <NearScreen className={styles.place}>
        <Actions chats={chats} conversation={conversation} />
      </NearScreen>
    </li>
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
