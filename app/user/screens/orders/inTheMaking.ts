import { makeObservable, observableRef } from 'mobx';
import { ServiceOrder } from '#core/models/ServiceOrder.ts';

const fields = Object.fromEntries(Object.keys(ServiceOrder.fields).map((name) => [name, observableRef]));

/** For an order that several screens fill in: what is typed or chosen stands in it at once, and all of them show it. */
export const inTheMaking = (order: ServiceOrder): ServiceOrder => makeObservable(order, fields as never);
