import { callFunction } from '#platform/functions.ts';
import { ServiceError } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import type { ServiceOrder } from '../models/ServiceOrder.ts';

/** An estimate of the loan that a user could get. Each value is a number or a text. */
export interface FundingEstimate {
  total: string | number;
  monthlyInstallment: string | number;
  months: string | number;
  advancePayment: string | number;
  percentage: string | number;
}

export class FundingRepo {
  static readonly instance = new FundingRepo();

  /** Calculates an estimate from the order's data. No bank is contacted. */
  async calculateFund(order: ServiceOrder): Promise<FundingEstimate> {
    const response = await callFunction('us-central1', 'calculateFund', {
      funding_service: order.fundingService ?? 'shl',
      salary_net: order.salaryNet ?? 0,
      salary_total: order.salaryTotal ?? 0,
      building_price: order.buildingPrice ?? 0,
      financial_obligations: order.financialObligations ?? 0,
      user_age: order.userAge ?? 0,
      work_type: order.workType ?? 'null',
      funding_type: order.fundingType ?? 'null',
      nationality_type: order.nationalityType ?? 'null',
      first_building: order.firstBuilding ?? false,
      supported_from_ministry: order.supportedFromMinistry ?? false,
    });
    const values: { [key: string]: Json | undefined } = Object(response);
    const readValue = (key: string) => {
      const value = values[key];
      if (typeof value === 'number' || typeof value === 'string') return value;
      throw new ServiceError('failed', `The estimate has no ${key}.`);
    };
    return {
      total: readValue('total_fund'),
      monthlyInstallment: readValue('monthly_installment'),
      months: readValue('duration_of_funding'),
      advancePayment: readValue('advance_payment'),
      percentage: readValue('percentage'),
    };
  }
}
