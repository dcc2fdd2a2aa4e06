type Scalar = string | number | boolean;
export type Fields = Readonly<Record<string, Scalar | readonly Readonly<Record<string, Scalar>>[]>>;

/** The events below have only their own fields, spelt as the analysts expect them. Any other has what it likes. */
export type Spelt<Name, Given> = Name extends keyof Events ? Record<Exclude<keyof Given, Events[Name]>, never> : unknown;

type Transaction =
  | `product_${'type' | 'name'}`
  | `${'transaction' | 'game' | 'offer' | 'order'}_id`
  | `request_${'url' | 'params'}`
  | ('response' | 'server_status_code' | 'message' | 'response_status' | 'flow' | 'receipt' | 'signature');
type Advertisement =
  | `ad_${'unit_id' | 'unit_name' | 'user_id' | 'id' | 'format'}`
  | ('is_opportunistic' | 'placement' | 'network_name' | 'creative_id' | 'revenue' | 'trigger_type' | 'reward_id');

/** Events that several features tell, or that the analysts' reports are built on. */
interface Events {
  VERIFY_TRANSACTION_RESPONSE: Transaction;
  VERIFY_TRANSACTION_FAILED: Transaction;
  GET_TRAN_STATUS_WAITING: Transaction;
  GET_TRAN_STATUS_RESPONSE: Transaction;
  GET_TRAN_STATUS_FAILED: Transaction;
  AD_CTA_CLICKED: Advertisement | 'feature_additional_data' | 'popup_additional_data' | 'CTA_clicked_type';
  AD_REWARDED: Advertisement | 'feature_name' | 'transaction_id' | 'clicks_count' | 'error_message';
  EXTEND_GIFT_CARDS:
    | ('guid' | 'first_action_timestamp' | 'action_type_id' | 'action_description' | 'transaction_id')
    | ('gemsbalance' | 'gems_purchased' | 'gems_offer_revenue' | 'coins_received_from_gifts' | 'number_of_gifts_taken')
    | ('extra_gift_cards_offer' | 'gift_cards_left' | 'gift_cards_worth_left');
}
