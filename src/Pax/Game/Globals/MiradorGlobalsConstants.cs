namespace Torvane.Globals;

/// <summary>
/// Keys of the table `globals`. `./check` reports each key that the table lacks. A constant whose value differs from its name isn't a key
/// itself, but a part or a format of keys.
/// </summary>
public static class MiradorGlobalsConstants
{
    public const string CHANCE_RENEW_SAME_SALARY = nameof(CHANCE_RENEW_SAME_SALARY);
    public const string CHANCE_COUNTEROFFER = nameof(CHANCE_COUNTEROFFER);
    public const string COUNTEROFFER_MIN_RANGE = nameof(COUNTEROFFER_MIN_RANGE);
    public const string COUNTEROFFER_MAX_RANGE = nameof(COUNTEROFFER_MAX_RANGE);
    public const string COUNTEROFFER_VALUE = nameof(COUNTEROFFER_VALUE);
    public const string MIN_INITIAL_OFFER_PERCENTAGE = nameof(MIN_INITIAL_OFFER_PERCENTAGE);
    public const string MAX_INITIAL_OFFER_PERCENTAGE = nameof(MAX_INITIAL_OFFER_PERCENTAGE);
    public const string DOCTOR_GACHA_SALARY_VARIABILITY = nameof(DOCTOR_GACHA_SALARY_VARIABILITY);
    public const string OFFER_INCREMENT_PERCENTAGE = nameof(OFFER_INCREMENT_PERCENTAGE);
    public const string MAX_VALID_OFFER_PERCENTAGE = nameof(MAX_VALID_OFFER_PERCENTAGE);
    public const string MIN_VALID_OFFER_PERCENTAGE = nameof(MIN_VALID_OFFER_PERCENTAGE);
    public const string HAPPY_VALUE = nameof(HAPPY_VALUE);
    public const string BASE_DOCTOR_CAPACITY = nameof(BASE_DOCTOR_CAPACITY);
    public const string BASE_MAX_ATTRIBUTES = nameof(BASE_MAX_ATTRIBUTES);
    public const string HIRE_BASE_OFFER_PERCENTAGE = nameof(HIRE_BASE_OFFER_PERCENTAGE);
    public const string DOCTOR_MIN_SALARY = nameof(DOCTOR_MIN_SALARY);
    public const string ATTRIBUTE_DRAFT_PRICE = nameof(ATTRIBUTE_DRAFT_PRICE);
    public const string DOCTOR_ANGRY_WEIGHT = nameof(DOCTOR_ANGRY_WEIGHT);
    public const string DOCTOR_NEUTRAL_WEIGHT = nameof(DOCTOR_NEUTRAL_WEIGHT);
    public const string DOCTOR_HAPPY_WEIGHT = nameof(DOCTOR_HAPPY_WEIGHT);
    public const string DOCTOR_ANGRY_SALARY_EVENT_WEIGHT = nameof(DOCTOR_ANGRY_SALARY_EVENT_WEIGHT);
    public const string DOCTOR_ANGRY_LOST_ATT_EVENT_WEIGHT = nameof(DOCTOR_ANGRY_LOST_ATT_EVENT_WEIGHT);
    public const string DOCTOR_ANGRY_WIN_ATT_EVENT_WEIGHT = nameof(DOCTOR_ANGRY_WIN_ATT_EVENT_WEIGHT);
    public const string DOCTOR_NEUTRAL_SALARY_EVENT_WEIGHT = nameof(DOCTOR_NEUTRAL_SALARY_EVENT_WEIGHT);
    public const string DOCTOR_NEUTRAL_LOST_ATT_EVENT_WEIGHT = nameof(DOCTOR_NEUTRAL_LOST_ATT_EVENT_WEIGHT);
    public const string DOCTOR_NEUTRAL_WIN_ATT_EVENT_WEIGHT = nameof(DOCTOR_NEUTRAL_WIN_ATT_EVENT_WEIGHT);
    public const string DOCTOR_HAPPY_SALARY_EVENT_WEIGHT = nameof(DOCTOR_HAPPY_SALARY_EVENT_WEIGHT);
    public const string DOCTOR_HAPPY_LOST_ATT_EVENT_WEIGHT = nameof(DOCTOR_HAPPY_LOST_ATT_EVENT_WEIGHT);
    public const string DOCTOR_HAPPY_WIN_ATT_EVENT_WEIGHT = nameof(DOCTOR_HAPPY_WIN_ATT_EVENT_WEIGHT);
    public const string DOCTOR_GREEDINESS_MULTIPLIER = nameof(DOCTOR_GREEDINESS_MULTIPLIER);
    public const string DOCTOR_DIALOGUE_REVEAL_SPEED = nameof(DOCTOR_DIALOGUE_REVEAL_SPEED);
    public const string TABBIT_DIALOGUE_REVEAL_SPEED = nameof(TABBIT_DIALOGUE_REVEAL_SPEED);
    public const string EV_ASK_MORE_SALARY_DIALOGUE_AMOUNT = nameof(EV_ASK_MORE_SALARY_DIALOGUE_AMOUNT);
    public const string EV_ACCEPT_SALARY_DIALOGUE_AMOUNT = nameof(EV_ACCEPT_SALARY_DIALOGUE_AMOUNT);
    public const string EV_REJECT_SALARY_DIALOGUE_AMOUNT = nameof(EV_REJECT_SALARY_DIALOGUE_AMOUNT);
    public const string EV_ANGRY_DIALOGUE_AMOUNT = nameof(EV_ANGRY_DIALOGUE_AMOUNT);
    public const string EV_COUNTEROFFER_SALARY_DIALOGUE_AMOUNT = nameof(EV_COUNTEROFFER_SALARY_DIALOGUE_AMOUNT);
    public const string EV_GAIN_ATTRIBUTE_DIALOGUE_AMOUNT = nameof(EV_GAIN_ATTRIBUTE_DIALOGUE_AMOUNT);
    public const string EV_LOSE_ATTRIBUTE_DIALOGUE_AMOUNT = nameof(EV_LOSE_ATTRIBUTE_DIALOGUE_AMOUNT);
    public const string BASE_SECONDS_BETWEEN_DRAFT_REFRESH = nameof(BASE_SECONDS_BETWEEN_DRAFT_REFRESH);
    public const string BASE_SECONDS_BETWEEN_PET_DRAFT_REFRESH = nameof(BASE_SECONDS_BETWEEN_PET_DRAFT_REFRESH);
    public const string BASE_SECONDS_BETWEEN_ADOPTION_DRAFT_REFRESH = nameof(BASE_SECONDS_BETWEEN_ADOPTION_DRAFT_REFRESH);
    public const string BASE_DRAFT_CANDIDATES = nameof(BASE_DRAFT_CANDIDATES);
    public const string BASE_DRAFT_PETS = nameof(BASE_DRAFT_PETS);
    public const string SECONDS_TO_SIMULATE_OFFLINE = nameof(SECONDS_TO_SIMULATE_OFFLINE);
    public const string SECONDS_PER_GAME_HOUR = nameof(SECONDS_PER_GAME_HOUR);
    public const string DELIVERY_BASE_SPEED = nameof(DELIVERY_BASE_SPEED);
    public const string FLASH_DELIVERY_BASE_SPEED = nameof(FLASH_DELIVERY_BASE_SPEED);

    /// <summary>End of the keys of salary factors. They begin with the lawyer's rarity, a member of <see cref="eRarity"/>.</summary>
    public const string RARITY_SALARY_MULTIPLIER_SUFFIX = "_RARITY_SALARY_MULTIPLIER";

    /// <summary>Format of the keys of prices in the practice's shop, where {0} is the id of the product that a stand sells.</summary>
    public const string SHOP_BASE_PRICE_FORMAT = "SHOP_{0}_BASE_PRICE";

    // Formats of the keys of a lawyer's lines, where {0} is drawn between 1 and the matching …_DIALOGUE_AMOUNT above.
    public const string NEW_ATTRIBUTE_FORMAT = "EV_GAIN_ATTRIBUTE_{0}";
    public const string LOST_ATTRIBUTE_FORMAT = "EV_LOSE_ATTRIBUTE_{0}";
    public const string DIALOGUE_COUNTEROFFER_FORMAT = "EV_ASK_MORE_SALARY_COUNTER_{0}";
    public const string DIALOGUE_MODESALARY_FORMAT = "EV_ASK_MORE_SALARY_{0}";
    public const string DIALOGUE_ACCEPT_FORMAT = "EV_ASK_MORE_SALARY_ACCEPT_{0}";
    public const string DIALOGUE_REJECT_FORMAT = "EV_ASK_MORE_SALARY_REJECT_{0}";
    public const string DIALOGUE_ANGRY_FORMAT = "EV_ASK_MORE_SALARY_ANGRY_{0}";

    public const string HIRE_PROBABILITY_HIGHEST = nameof(HIRE_PROBABILITY_HIGHEST);
    public const string HIRE_PROBABILITY_HIGH = nameof(HIRE_PROBABILITY_HIGH);
    public const string HIRE_PROBABILITY_MEDIUM = nameof(HIRE_PROBABILITY_MEDIUM);
    public const string HIRE_PROBABILITY_LOW = nameof(HIRE_PROBABILITY_LOW);
    public const string HIRE_PROBABILITY_LOWEST = nameof(HIRE_PROBABILITY_LOWEST);
    public const string HIRE_PROBABILITY_NONE = nameof(HIRE_PROBABILITY_NONE);
    public const string SHOP_CLIENTS_CHANCE = nameof(SHOP_CLIENTS_CHANCE);
    public const string SHOP_BASE_MARKETING = nameof(SHOP_BASE_MARKETING);
    public const string MAX_NAMES = nameof(MAX_NAMES);
    public const string RARE_TAG_BASE_CHANCE = nameof(RARE_TAG_BASE_CHANCE);
    public const string SHELTER_SICKNESS_CHANCE = nameof(SHELTER_SICKNESS_CHANCE);
    public const string SHELTER_SICKNESS_INCUBATION_MIN_TIME = nameof(SHELTER_SICKNESS_INCUBATION_MIN_TIME);
    public const string SHELTER_SICKNESS_INCUBATION_MAX_TIME = nameof(SHELTER_SICKNESS_INCUBATION_MAX_TIME);
    public const string SHELTER_AREA_BUILT_DAYS_UNTIL_AUTOMANAGERS = nameof(SHELTER_AREA_BUILT_DAYS_UNTIL_AUTOMANAGERS);
    public const string ADOPTION_FAMILIES_AMOUNT = nameof(ADOPTION_FAMILIES_AMOUNT);
    public const string ADOPTION_SCORE_BASE_AMOUNT = nameof(ADOPTION_SCORE_BASE_AMOUNT);
    public const string ADOPTION_SCORE_TAG_BASE_AMOUNT = nameof(ADOPTION_SCORE_TAG_BASE_AMOUNT);
    public const string ADOPTION_SCORE_TAG_DESIRED_MULTIPLIER = nameof(ADOPTION_SCORE_TAG_DESIRED_MULTIPLIER);
    public const string ADOPTION_SCORE_TAG_NEUTRAL_MULTIPLIER = nameof(ADOPTION_SCORE_TAG_NEUTRAL_MULTIPLIER);
    public const string ADOPTION_SCORE_TAG_UNDESIRED_MULTIPLIER = nameof(ADOPTION_SCORE_TAG_UNDESIRED_MULTIPLIER);
    public const string ADOPTION_SCORE_TAG_RARE_MULTIPLIER = nameof(ADOPTION_SCORE_TAG_RARE_MULTIPLIER);
    public const string ADOPT_DAILY_REFRESH_VIDEOS = nameof(ADOPT_DAILY_REFRESH_VIDEOS);
    public const string RESCUE_DAILY_REFRESH_VIDEOS = nameof(RESCUE_DAILY_REFRESH_VIDEOS);
    public const string SEASONAL_EMERGENCY_CHANCE = nameof(SEASONAL_EMERGENCY_CHANCE);
    public const string DOCTOR_EVENT_MIN_REPUTATION = nameof(DOCTOR_EVENT_MIN_REPUTATION);
    public const string DOCTOR_EVENT_MIN_COOLDOWN = nameof(DOCTOR_EVENT_MIN_COOLDOWN);
    public const string DOCTOR_EVENT_MAX_COOLDOWN = nameof(DOCTOR_EVENT_MAX_COOLDOWN);
    public const string DOCTOR_EVENT_MIN_COOLDOWN_SHORT = nameof(DOCTOR_EVENT_MIN_COOLDOWN_SHORT);
    public const string DOCTOR_EVENT_MAX_COOLDOWN_SHORT = nameof(DOCTOR_EVENT_MAX_COOLDOWN_SHORT);
    public const string DOCTOR_EVENTS_MAX_PER_DAY_MULTIPLIER = nameof(DOCTOR_EVENTS_MAX_PER_DAY_MULTIPLIER);
    public const string EVENTS_SYNCHRONIZE_MIN_DELAY = nameof(EVENTS_SYNCHRONIZE_MIN_DELAY);
    public const string EVENTS_SYNCHRONIZE_MAX_DELAY = nameof(EVENTS_SYNCHRONIZE_MAX_DELAY);
}
