import { observer } from 'mobx-react-lite';
import { Timestamp } from '#wire/values.ts';
import { Service } from '../../models/Service.ts';
import { ServiceOrder } from '../../models/ServiceOrder.ts';
import { navigateNamed } from '../../navigation/navigation.ts';
import { UncompletedOrderItem } from './UncompletedOrderItem.tsx';

const hoursAgo = (hours: number) => Timestamp.fromMillis(Date.now() - hours * 3_600_000);
const photography = new Service({ nameAr: 'التصوير العقاري', nameEn: 'Property photography' });

const card = (values: Partial<ServiceOrder>, service: Service | undefined = photography) =>
  observer(() => (
    <UncompletedOrderItem
      service={service}
      serviceOrder={new ServiceOrder({ orderNumber: '605', dateTime: hoursAgo(36), ...values })}
      onTap={() => navigateNamed('/order_details_screen', { id: 'order605' })}
    />
  ));

export const Draft = card({ orderStatus: 'draft' });
export const Offered = card({ orderStatus: 'draft', isOffered: true });
export const ProviderApproved = card({ orderStatus: 'provider_approved' });
export const Started = card({ orderStatus: 'started' });
export const Finished = card({ orderStatus: 'finished', finishedTime: hoursAgo(2) });
export const Completed = card({ orderStatus: 'completed', finishedTime: hoursAgo(500) });
export const Cancelled = card({ orderStatus: 'cancelled_by_user', cancelDate: hoursAgo(0.1) });
export const WithoutAStatus = card({});
export const VeryLong = card(
  { orderStatus: 'started', orderNumber: '1234567890123' },
  new Service({ nameAr: 'خدمة '.repeat(40), nameEn: 'Service '.repeat(30) }),
);
export const CannotBeOpened = observer(() => (
  <UncompletedOrderItem
    service={photography}
    serviceOrder={new ServiceOrder({ orderNumber: '605', orderStatus: 'draft' })}
  />
));
