using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Pax.LawyerAttributes;

namespace Torvane.Core.Audio
{
    /// <summary>Names of clips that any game has.</summary>
    public static class Sounds
    {
        public const string PaginateLeft = "pagination_left", PaginateRight = "pagination_right";
        public const string Click = "ui_button_click", ClickPremium = "ui_button_click_premium";
        public const string OpenMenu = "pagination_right", CloseMenu = "pagination_left";
        public const string ProductUnlocked = "product_discovered", Build = "construction_shop";
        public const string EvolutionStinger = "evolution_stinger";
        public const string GemsExplosion = "ui_win_resource", MoneyExplosion = "ui_win_resource";
        public const string TokenExplosion = "ui_win_resource";
        public const string GemsUpdate = "ui_count_resource", MoneyUpdate = "ui_count_resource";
        public const string CollectMoney1 = "collect_truck_1", CollectMoney2 = "collect_truck_2";
        public const string CollectMoney3 = "collect_truck_3", CollectMoney4 = "collect_truck_4";
        public const string BusHorn = "bus_horn";
        public const string MarketingPaper = "marketing_paper", MarketingRadio = "marketing_radio", MarketingTV = "marketing_tv";
        public const string MarketingSocial = "marketing_social", MarketingBikes = "marketing_bikes";
        public const string DialogAppear = "dialog_appear", DialogDisappear = "dialog_disappear";
        public const string DialogMouthClosed = "voice_mouth_closed", DialogMouthOpened = "voice_mouth_opened";
        public const string DialogSmile = "voice_smile", DialogShy = "voice_shy", DialogAngry = "voice_angry";
    }
}

namespace Torvane.Pax.Game.Audio
{
    /// <summary>Names of clips of this game.</summary>
    public static class PaxSounds
    {
        public const string BUILDING_START = "ui_mainzone_start_build", BUILDING_FINISH = "ui_mainzone_finish_build";
        public const string TRIAL_CORRECT_CLUE = "trial_correct_clue", TRIAL_WRONG_CLUE = "trial_wrong_clue";
        public const string CASH_FLOW = "cash_register_4", VIP_ALERT = "ui_notification", PRESTIGE_STAR = "ui_get_star";

        /// <summary>With the rarity of the lawyer who arrives.</summary>
        public const string GACHA_THROW_FORMAT = "gacha_throw_{0}";
        public const string INVESTIGATION_UNLOCK = "ui_investigation_unlock", INVESTIGATION_STARTED = "investigation_started";
        public const string SEASON_PRIZE_CLAIM = "season_prize_claim", SEASON_STEP_UNLOCK = "season_step_unlock";
        public const string SEASON_REWARD_CLAIMED = "season_reward_claimed";
        public const string ENERGY_LEVEL_UP = "ui_get_star", SKILL_LEVEL_UP = "ui_get_star", SKILL_ADD_TOKEN = "count_tokens";
        public const string SKILL_CASTED = "skill_casted", SKILL_RECHARGE = "skill_recharge";
        public const string RESCUE_STARTED = "rescue_started";
        public const string RESCUE_DOG_FINISHED = "dog_rescued", RESCUE_CAT_FINISHED = "cat_rescued";
    }

    /// <summary>Each of these names has its clip.</summary>
    internal sealed class SoundNamesCheck : IContentCheck
    {
        public void Run(ContentReport report)
        {
            var clips = report.Content.FilesIn("sounds/effects", "*.ogg").Select(Path.GetFileNameWithoutExtension).ToHashSet();
            if (clips.Count == 0) return;
            var names = new[] { typeof(Sounds), typeof(PaxSounds) }.SelectMany(type => type.GetFields())
                .SelectMany(field => NamesIn((string)field.GetRawConstantValue()!));
            foreach (var name in names.Except(clips)) report.Fault("sounds/effects", $"{name} is missing");
        }

        private static IEnumerable<string> NamesIn(string format) => format == PaxSounds.GACHA_THROW_FORMAT
            ? Enum.GetNames<eRarity>().Select(rarity => string.Format(format, rarity.ToLowerInvariant()))
            : [format];
    }
}
