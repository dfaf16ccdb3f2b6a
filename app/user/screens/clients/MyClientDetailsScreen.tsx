import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Client } from '#core/models/Client.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import emptyList from '#core/theme/art/states/empty-list.svg';
import { AsyncView } from '#core/widgets/AsyncView.tsx';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { BackgroundScreen } from '#core/widgets/frames/BackgroundScreen.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { Cards } from '#core/widgets/frames/Cards.tsx';
import { TitleBar } from '#core/widgets/frames/TitleBar.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { AsyncList } from '#core/widgets/lists/AsyncList.tsx';
import { EmptyListLoader } from '#core/widgets/lists/EmptyListLoader.tsx';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { ClientMeetingTile } from './ClientMeetingTile.tsx';
import { ClientTile } from './ClientTile.tsx';
import { EditClientScreen } from './EditClientScreen.tsx';
import styles from './MyClientDetailsScreen.module.css';
import { MyClientDetailsScreenProvider } from './MyClientDetailsScreenProvider.ts';
import { NewClientMeetingScreen } from './NewClientMeetingScreen.tsx';

/**
 * Details of a client, who is a contact in the user's address book. The result of the screen is true after the client
 * was edited or deleted.
 */
export const MyClientDetailsScreen = observer(function MyClientDetailsScreen({ clientId }: { clientId: string }) {
  const screen = useEntry<boolean>();
  const details = useStateObject(() => new MyClientDetailsScreenProvider(clientId, screen.close));
  const { currentClient } = details;
  if (currentClient) return <ClientPage details={details} client={currentClient} />;
  return (
    <BaseScaffold title={tr('client_details')}>
      <AsyncView data={details.clientData}>
        {() => <EmptyListText picture={emptyList}>{tr('client_is_gone')}</EmptyListText>}
      </AsyncView>
    </BaseScaffold>
  );
});

interface Props {
  details: MyClientDetailsScreenProvider;
  client: Client;
}

const ClientPage = observer(function ClientPage({ details, client }: Props) {
  const screen = useEntry<boolean>();
  const { meetings } = details;

  async function editClient() {
    if (await navigateTo<boolean>(<EditClientScreen client={client} />).result) screen.close(true);
  }

  async function newClientMeeting() {
    const { id = '', fullName } = client;
    const isAdded = await navigateTo<boolean>(<NewClientMeetingScreen clientId={id} clientName={fullName} />).result;
    if (isAdded) void meetings.reload();
  }

  return (
    <BackgroundScreen
      imageHeight={170}
      header={
        <>
          <TitleBar
            title={tr('client_details')}
            action={
              <div className={styles.actions}>
                <ButtonFrame aria-label={tr('delete')} onClick={details.askToDelete}>
                  <Icon name="states/bin" size={20} />
                </ButtonFrame>
                <ButtonFrame aria-label={tr('edit')} onClick={editClient}>
                  <Icon name="pen-to-square" size={20} />
                </ButtonFrame>
              </div>
            }
          />
          <ClientTile client={client} />
        </>
      }
      footer={<BottomFooterButton onClick={newClientMeeting}>{tr('add_new_meeting')}</BottomFooterButton>}
    >
      <Cards>
        <AsyncList data={meetings} emptyText={tr('no_meetings_for_client')} loading={<EmptyListLoader />}>
          {(meeting) => <ClientMeetingTile key={meeting.id} meeting={meeting} />}
        </AsyncList>
      </Cards>
    </BackgroundScreen>
  );
});
